/** Which lines go back, and how much of each. Every change starts the refund again. */
import { roundFinely } from '../../common/numbers/rounding'
import type { Services } from '../../core/services'
import type { AnyLine } from '../../return-lookup/foundRecords'
import { lineQuantities } from '../../return-lookup/lineQuantities'
import type { ReturnLine, ReturnState } from '../../return-lookup/returnDataClass'
import { unitKey } from '../../return-lookup/stuckUnits'
import { entriesOf } from '../../transactions/documents/fieldKinds'
import { linesOf } from '../returnSides'
import { returnTotals } from './returnTotals'
import type { ReturnKit } from './salesReturnCommonCnt'

export interface ReturnLinesKit {
  /** The line at `cartIndex` has its quantity open for typing. */
  EditTrue: boolean
  cartIndex: number

  validateReturnQuantity(quantity: number): boolean
  /** What the shop has of a purchased line, in the line's unit, where more than that is to go back. */
  stockExceeded(line: ReturnLine): number | undefined
  /** Whether any line of this item is in the return. */
  checkIfItsThere(line: AnyLine): boolean
  /** Of a found line: a line in the return keeps the unit that it came with. */
  changeReturnUnit(unitId: number | string, line: AnyLine): void
  /** With all that is left of it; a second time, one more. */
  addItemToReturnCart(line?: AnyLine): void
  addItem2RCart(line: ReturnLine, position: number): void
  removeitemFromRCart(line: ReturnLine, position: number): void
  deleteItemFromRCartPrep(line: ReturnLine, position: number): void
  openReturnQty(position: number): void
  /** Takes a typed quantity, up to what is left. What is no quantity changes nothing. */
  editUniqueReturnQty(line: ReturnLine, position: number, quantity?: number): void
  saveEdittems(): void
  /** Takes one unit off the line whose numbers are on show. */
  deletePerticularUniqueSetails(index: number): void
}

const UNIT_PRICES = ['sellingPrice', 'purchasePrice', 'mrp'] as const

export function installReturnLines(screen: ReturnKit, services: Services, state: ReturnState): void {
  const { AppSettingDataSvc, utilsSvc } = services
  const { factorOf, inBaseUnits, setBaseUnits } = lineQuantities(services)
  const chosen = () => state.returnData.returnArray
  const endEdit = () => void Object.assign(screen, { EditTrue: false, cartIndex: -1 })
  const tellLimit = () => screen.showErrorPopUp(`Can't return more then ${screen.side.limitWord} quantity`, 'Error')

  function saveReturnData(): void {
    const { returnData } = state
    returnData.newCart = returnTotals(services, returnData.resp[0], returnData.returnArray)
    state.resetPaymentData()
    state.paymentData.amount_due = returnData.newCart.total
    endEdit()
  }

  /** In base units. Tells the user when there is nothing. */
  function leftOf({ line }: ReturnLine): number {
    const parent = linesOf(state.returnData.resp[0]).find(other => other.line === line)
    const left = parent ? inBaseUnits(parent) - (parent.stuckUnits?.length ?? 0) : 0
    if (!left) screen.showErrorPopUp('item not found in sales history', 'Error')
    return left
  }

  function withoutStuckUnits(line: ReturnLine): ReturnLine {
    const stuck = line.stuckUnits?.map(unitKey) ?? []
    if (!stuck.length) return line
    setBaseUnits(line, inBaseUnits(line) - stuck.length)
    line.uniqueDetails = entriesOf(line.uniqueDetails).filter(unit => !stuck.includes(unitKey(unit)))
    return line
  }

  /** At 0 the line leaves the return. */
  function change(line: ReturnLine, baseUnits: number): void {
    setBaseUnits(line, baseUnits)
    if (line.quantity_purchased <= 0) utilsSvc.pop1(chosen(), line)
    saveReturnData()
  }

  const members: ReturnLinesKit = {
    EditTrue: false,
    cartIndex: -1,

    validateReturnQuantity: quantity => quantity > 0,
    stockExceeded(line) {
      const ofBatch = chosen().filter(({ item_id, stockKey }) => item_id === line.item_id && stockKey === line.stockKey)
      const quantity = ofBatch.reduce((sum, other) => sum + inBaseUnits(other), 0)
      const { inStock = quantity } = line
      return roundFinely(quantity) > inStock ? Math.max(0, inStock) / factorOf(line) : undefined
    },
    checkIfItsThere: ({ item_id }) => chosen().some(line => Number(line.item_id) === Number(item_id)),

    changeReturnUnit(unitId, line) {
      const [quantity, oldFactor] = [inBaseUnits(line), factorOf(line)]
      Object.assign(line, { unitId: String(unitId), unit: AppSettingDataSvc.getUnitName(unitId) })
      setBaseUnits(line, quantity)
      // A purchase line has none of them: its prices stand by unit.
      for (const name of UNIT_PRICES) if (line[name]) line[name] = (line[name] * factorOf(line)) / oldFactor
    },
    addItemToReturnCart(line) {
      if (!line) return
      const position = chosen().findIndex(other => other.line === line.line)
      if (position >= 0) return screen.addItem2RCart(chosen()[position], position)
      chosen().push(withoutStuckUnits(utilsSvc.clone(line)))
      saveReturnData()
    },
    addItem2RCart(line) {
      const left = leftOf(line)
      if (!left) return
      if (inBaseUnits(line) >= left) return tellLimit()
      const unit = line.keptUnits?.pop()
      if (unit) line.uniqueDetails = [...entriesOf(line.uniqueDetails), unit]
      change(line, Math.min(left, inBaseUnits(line) + (unit ? 1 : factorOf(line))))
    },
    removeitemFromRCart(line) {
      if (entriesOf(line.uniqueDetails).length > 1) screen.showUniqueDetails(line)
      else if (line.quantity_purchased) change(line, inBaseUnits(line) - factorOf(line))
    },
    deleteItemFromRCartPrep: line => change(line, 0),

    openReturnQty: position => void Object.assign(screen, { EditTrue: true, cartIndex: position }),
    editUniqueReturnQty(line, _position, quantity = line.quantity_purchased) {
      const typed = inBaseUnits({ ...line, quantity_purchased: quantity })
      const left = typed > 0 && leftOf(line)
      if (!left) return
      if (typed > left) tellLimit()
      setBaseUnits(line, Math.min(typed, left))
    },
    saveEdittems() {
      const isSame = ({ computations, quantity_purchased }: ReturnLine) => computations?.quantity === quantity_purchased
      if (chosen().every(isSame)) endEdit()
      else saveReturnData()
    },

    deletePerticularUniqueSetails(index) {
      const line = screen.uniqueCartItem
      if (!line) return
      const units = [...entriesOf(line.uniqueDetails)]
      line.keptUnits = [...(line.keptUnits ?? []), ...units.splice(index, 1)]
      line.uniqueDetails &&= units
      change(line, inBaseUnits(line) - 1)
      screen.closeUniqueDetails()
    }
  }
  Object.assign(screen, members)
}
