/** Changes of one cart line: edited fields, one less, the whole line gone. */
import { isSerialised } from '../../catalogue/stockedUnits'
import type { Services } from '../../core/services'
import type { HttpReply } from '../../common/restClient'
import type { CartLine, SaleAnswer } from '../serverSale'
import { typedDiscount } from './cartLines'
import type { CartScreen } from './salesCartKit'
import { emptySearchTexts } from './searchBox'
import { countingOne, showAnswer } from './showAnswer'

export interface LineEditKit {
  /** Sends an edited copy of a line; the lines on show are never written to. Without a typed discount it keeps its own. */
  saleItemEdit(line: CartLine, discount?: number): Promise<void>
  saveItemEditSuss(reply: HttpReply<SaleAnswer>): Promise<void>
  /** One more of this line, or another unit of goods that are sold by unit. */
  addOneMore(line: CartLine): Promise<void>
  /** Takes one piece off the line. When the last piece goes, the line goes too. */
  removeitemFromCart(line: CartLine, lineNumber: number, quantity: number, stockKey?: string): Promise<void>
  DeleteItemFromCart(lineNumber: number, stockKey?: string): Promise<void>
}

export function installLineEdits(screen: CartScreen, services: Services): void {
  const { appState, salesServerApis } = services
  const leaving = new Set<number>()

  /** Adding and removing name the goods and not the line. When two lines have the same goods, it could be the wrong one. */
  const hasTwin = ({ item_id, line, stockKey }: CartLine) =>
    screen.serverSalesDataClone.salesData.cart.some(
      other => other.item_id === item_id && other.stockKey === stockKey && other.line !== line
    )

  /** An amount is worked out from the line as it was answered: the copy may have another quantity. */
  function keptDiscount(edited: CartLine): number {
    const answered = screen.serverSalesDataClone.salesData.cart.find(({ line }) => line === edited.line)
    return typedDiscount(edited.discountBy === 'value' && answered ? answered : edited)
  }

  const members: LineEditKit = {
    async saleItemEdit(line, discount = keptDiscount(line)) {
      Object.assign(screen, { EditTrue: false, cartIndex: -1 })
      const edited = { ...line, discount }
      await screen.changeSale(() => salesServerApis.saveItemEditApi(edited).then(screen.saveItemEditSuss))
    },
    async saveItemEditSuss({ data: answer }) {
      await screen.syncServerResult(answer)
      if (typeof answer === 'string') return
      if (answer.warning && appState.ConfigurationsData?.itemSettings?.enableLowInventoryNotification)
        screen.editQtyAlertPopUp(answer.warning)
      if (screen.bEditSaleItem) screen.CloseSalesEditModal?.()
    },
    async addOneMore(line) {
      const { quantity, stockKey } = line
      if (isSerialised(line) || !hasTwin(line)) return screen.addItem2CartExpiryCheck(line, stockKey, false)
      await screen.saleItemEdit({ ...line, quantity: quantity + Math.sign(quantity) })
    },
    async removeitemFromCart(line, lineNumber, quantity, stockKey) {
      emptySearchTexts(screen)
      if (Math.abs(quantity) <= 1) await screen.DeleteItemFromCart(lineNumber, stockKey)
      else if (hasTwin(line)) await screen.saleItemEdit({ ...line, quantity: quantity - Math.sign(quantity) })
      else {
        const takeOne = () => salesServerApis.removeItemfromCartApi({ item: line.item_id, stockKey })
        await showAnswer(screen, () => countingOne(screen, line.item_id, takeOne()))
      }
    },
    async DeleteItemFromCart(lineNumber, stockKey) {
      // The second press of a double one has nothing left to delete.
      if (leaving.has(lineNumber)) return
      leaving.add(lineNumber)
      await showAnswer(screen, () => salesServerApis.DeleteItemFromCartApi({ item: lineNumber, stockKey }))
      leaving.delete(lineNumber)
    }
  }
  Object.assign(screen, members)
}
