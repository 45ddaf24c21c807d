import { z } from 'zod'
import type { ItemDocument, UnitsInfo } from '../../documents'
import type { DocumentStore } from '../../documentStore'
import * as field from '../../fields'
import { batchOf, isOfLot, unitsOfNewBatch } from '../../../src/catalogue/lots'
import { atPricesOf, isSameSize } from '../../../src/catalogue/pricedBatch'
import { withDifference } from '../../../src/common/withDifference'
import { shortText, unitPriceText } from '../../../src/common/numbers/money'
import { roundFinely } from '../../../src/common/numbers/rounding'
import { isSerialised } from '../../../src/catalogue/stockedUnits'
import { refuse } from '../../refusal'
import type { CallContext } from '../../restCalls'
import { isSameUnit, uniqueDetails } from '../../sales/openSale/uniqueUnits'
import { lineFields } from './addItem'
import { checkCount } from './numberedUnits'
import { directionOf, type OpenPurchase, type PurchaseLine, type PurchaseMode } from './openPurchase'
import { checkLine, unitName } from './purchaseLine'

export const editRequest = z.object({ ...lineFields, line: field.id, quantity: field.signedQuantity })

/** The line is changed also where a warning comes back. */
export async function editLine(
  purchase: OpenPurchase,
  request: z.output<typeof editRequest>,
  { maindb, settings }: CallContext
): Promise<string | undefined> {
  const line = findLine(purchase, request.line)
  const { unitId = line.unitId, unitsInfo: sent = line.unitsInfo, ...typed } = request
  const lot = { ...line, ...typed }
  let unitsInfo = sent
  if (!isOfLot(line, lot)) {
    const shown = line.knownUnits
    line.knownUnits = await knownOf(lot, shown, maindb)
    unitsInfo = withTyped(line.knownUnits, shown, sent)
  }
  Object.assign(line, typed, {
    unitId,
    unit: await unitName(maindb, unitId),
    unitsInfo
  })
  checkLine(line)
  if (line.quantity * directionOf(purchase) <= 0)
    refuse('Please enter a quantity. To take the item out of the cart, delete its line.')
  if (isSerialised(line)) checkNumbered(line)
  const { purchasePrice, mrp } = line.unitsInfo[unitId]
  if (!mrp || purchasePrice <= mrp) return undefined
  const [price, limit] = [purchasePrice, mrp].map(figure => shortText(figure, settings, unitPriceText))
  return `The purchase price of ${line.name} (${price}) is above its MRP (${limit}). Do you want to keep it?`
}

/**
 * Goods are sold like those that their batch has already, and the cart says so once it is named. Its boxes may hold more or
 * less than those on show: the buyer has seen these and their prices, so all of that counts as typed.
 */
async function knownOf(lot: PurchaseLine, shown: UnitsInfo, maindb: DocumentStore): Promise<UnitsInfo> {
  const item = await maindb.get<ItemDocument>(`item_${lot.item_id}`)
  if (!item) return shown
  const stored = batchOf(item, lot)?.unitsInfo
  const known = atPricesOf(shown, stored ?? unitsOfNewBatch(item, lot))
  const entries = Object.entries(known).map(([id, unit]) => {
    const isOther = stored?.[id] && !isSameSize(stored[id], unit)
    return [id, isOther ? stored[id] : unit]
  })
  return Object.fromEntries(entries) as UnitsInfo
}

/** What was typed over the figures on show, laid over those that are known now. */
function withTyped(known: UnitsInfo, shown: UnitsInfo, sent: UnitsInfo): UnitsInfo {
  const entries = Object.entries(sent).map(([id, unit]) => {
    const isSame = known[id] && shown[id] && isSameSize(known[id], shown[id])
    return [id, isSame ? withDifference(known[id], shown[id], unit) : unit]
  })
  return Object.fromEntries(entries) as UnitsInfo
}

function checkNumbered(line: PurchaseLine): void {
  if (line.unitId !== line.baseUnitId) refuse(`${line.name} has serial or IMEI numbers: it is bought one by one.`)
  checkCount(line)
}

export const removeRequest = z.object({ line: field.id, uniqueDetails: field.orElse(z.array(uniqueDetails), []) })

/** Takes one unit off the line, or those that are listed. When the last one goes, the line goes too. */
export function takeOff(purchase: OpenPurchase, request: z.output<typeof removeRequest>): void {
  const line = findLine(purchase, request.line)
  const direction = directionOf(purchase)
  if (isSerialised(line)) {
    const kept = line.uniqueDetails.filter(unit => !request.uniqueDetails.some(listed => isSameUnit(listed, unit)))
    if (kept.length === line.uniqueDetails.length) refuse(`Please choose which ${line.name} is to be taken out.`)
    Object.assign(line, { uniqueDetails: kept, quantity: kept.length })
  } else line.quantity = roundFinely(line.quantity - direction)
  if (line.quantity * direction <= 0) deleteLine(purchase, line.line)
}

export function deleteLine(purchase: OpenPurchase, number: number): void {
  purchase.lines.splice(purchase.lines.indexOf(findLine(purchase, number)), 1)
}

export function changeMode(purchase: OpenPurchase, mode: PurchaseMode): void {
  if (mode === purchase.mode) return
  if (purchase.lines.some(isSerialised))
    refuse('The cart holds an item with a serial or IMEI number. Take it out first.')
  if (purchase.payments.length) refuse('This cart has payments. Take them off first.')
  purchase.mode = mode
  for (const line of purchase.lines) line.quantity = -line.quantity
}

const findLine = ({ lines }: OpenPurchase, number: number): PurchaseLine =>
  lines.find(({ line }) => line === number) ?? refuse('This line is not in the cart any more.')
