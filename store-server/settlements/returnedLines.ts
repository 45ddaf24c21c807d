/** What a return takes back of its bill's lines. Prices and taxes are the bill's, whatever the device sent. */
import type { PurchaseDiscount, PurchaseLine, SaleLine } from '../../src/transactions/documents/fieldOrders'
import { readStored } from '../../src/transactions/documents/readFields'
import { FORMS } from '../../src/transactions/documents/transactionForms'
import { exactLine, type LineMoney } from '../../src/transactions/money/exactLine'
import type { UniqueDetails, UnitsInfo } from '../documents'
import { baseUnitsIn } from '../../src/catalogue/baseUnitsIn'
import { figureText } from '../../src/common/numbers/money'
import { roundFinely } from '../../src/common/numbers/rounding'
import { refuse } from '../refusal'
import type { SettingsDocument } from '../settings/defaultSettings'
import { isSameUnit, uniqueNumbers } from '../sales/openSale/uniqueUnits'
import { joined, type BillSide, type Fields, type StoredBill } from './storedBill'

export interface AskedLine extends Partial<UniqueDetails> {
  line: number
  quantity: number
  unitId: number
  unit?: string
  uniqueDetails?: UniqueDetails[]
}

export interface ReturnedLine {
  fields: Fields
  money: LineMoney
  inBaseUnits: number
  units: UniqueDetails[]
}

export function returnedLines(
  bill: StoredBill,
  side: BillSide,
  asked: AskedLine[],
  settings: SettingsDocument
): ReturnedLine[] {
  if (new Set(asked.map(({ line }) => line)).size < asked.length) refuse('A line is in the return twice.')
  return asked.map(one => {
    const parent = bill.lines.find(({ line }) => Number(line) === one.line)
    if (!parent) refuse(`The ${side.kind} has no such line.`)
    if (!unitsInfoOf(parent)[one.unitId]) refuse(`${parent.name} has no such unit.`)
    const fields = inAskedUnit(parent, one)
    const earlier = bill.returns.flatMap(({ lines }) => lines.filter(({ line }) => line === parent.line))
    const inBaseUnits = checkedQuantity(parent, earlier, fields, settings)
    const units = checkedUnits(parent, earlier, one, inBaseUnits)
    if ('uniqueDetails' in fields) fields.uniqueDetails = JSON.stringify(units)
    return { fields, inBaseUnits, units, money: moneyOf(fields, bill, side) }
  })
}

const unitsInfoOf = (line: Fields) => JSON.parse(line.unitsInfo) as UnitsInfo

const factorOf = (line: Fields, unitId = Number(line.unitId)) =>
  baseUnitsIn(unitId, { baseUnitId: Number(line.baseUnitId), unitsInfo: unitsInfoOf(line) })

const baseQuantity = (line: Fields) => roundFinely(Number(line.quantity_purchased) * factorOf(line))

/** A purchase line has none of these: its prices stand by unit in `unitsInfo`. */
const UNIT_PRICES = ['sellingPrice', 'purchasePrice', 'mrp']

function inAskedUnit(parent: Fields, { quantity, unitId, unit }: AskedLine): Fields {
  const fields: Fields = { ...parent, quantity_purchased: String(quantity) }
  if (unitId === Number(parent.unitId)) return fields
  for (const name of UNIT_PRICES.filter(name => name in parent))
    fields[name] = String((Number(parent[name]) * factorOf(parent, unitId)) / factorOf(parent))
  return { ...fields, unitId: String(unitId), unit: unit ?? '' }
}

/** In base units. */
const leftOf = (parent: Fields, returned: Fields[]) =>
  roundFinely(returned.reduce((rest, line) => rest - baseQuantity(line), baseQuantity(parent)))

/** Nothing is left of the bill after these lines. */
export function isLastReturn(bill: StoredBill, lines: ReturnedLine[]): boolean {
  const returned = [...bill.returns.flatMap(earlier => earlier.lines), ...lines.map(({ fields }) => fields)]
  return bill.lines.every(
    parent =>
      leftOf(
        parent,
        returned.filter(({ line }) => line === parent.line)
      ) <= 0
  )
}

function checkedQuantity(parent: Fields, earlier: Fields[], returned: Fields, settings: SettingsDocument): number {
  const left = leftOf(parent, earlier)
  const quantity = baseQuantity(returned)
  if (quantity <= 0) refuse(`The quantity of ${parent.name} must be above 0.`)
  if (left <= 0) refuse(`Nothing of ${parent.name} is left to return.`)
  if (quantity > left) {
    const rest = figureText(left / factorOf(returned), settings)
    refuse(`Only ${rest} ${returned.unit} of ${parent.name} can still be returned.`)
  }
  return quantity
}

function checkedUnits(parent: Fields, earlier: Fields[], asked: AskedLine, quantity: number): UniqueDetails[] {
  const gone = earlier.flatMap(storedUnits)
  const left = storedUnits(parent).filter(unit => !gone.some(other => isSameUnit(other, unit)))
  const units = numbered('uniqueDetails' in parent ? (asked.uniqueDetails ?? []) : [asked])
  if (left.length && units.length !== quantity) refuse(`Each ${parent.name} that is returned needs its number.`)
  for (const unit of units) {
    const position = left.findIndex(other => isSameUnit(other, unit))
    if (position < 0) refuse(`${parent.name} ${uniqueNumbers(unit).join(', ')} is not on this bill any more.`)
    left.splice(position, 1)
  }
  return units
}

/** A purchase line lists its units; a sale line is one. */
function storedUnits({ uniqueDetails, serialnumber, imeiNumbers }: Fields): UniqueDetails[] {
  if (uniqueDetails !== undefined) return numbered(listIn<UniqueDetails>(uniqueDetails))
  return numbered([{ serialnumber, imeiNumbers: listIn(imeiNumbers) }])
}

const listIn = <Entry>(json: string) => Object.values(JSON.parse(json || '[]') as Entry[])

const numbered = (units: Partial<UniqueDetails>[]): UniqueDetails[] =>
  units
    .map(({ serialnumber = '', imeiNumbers = [] }) => ({ serialnumber, imeiNumbers }))
    .filter(unit => uniqueNumbers(unit).length)

/** By the rules that devices read stored lines with, so that reports and the return agree. */
function moneyOf(fields: Fields, { header }: StoredBill, side: BillSide): LineMoney {
  const { lineFields } = FORMS[side.type]
  const line = readStored(lineFields, joined(lineFields, fields)) as SaleLine | PurchaseLine
  return exactLine(line, JSON.parse(header.discount || '0') as PurchaseDiscount | number)
}
