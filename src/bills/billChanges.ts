/**
 * @unused Rejecting a stored sale or purchase, and handing it to the screen that can change it. A stored sale is
 * changed and cancelled in the window of `saleEdit.ts`, a purchase in that of `reports/screen/editWindows.ts`.
 */
import { freeCart } from '../cart/cartHandover'
import { restClient } from '../common/restClient'
import { writeOnce } from '../common/writeOnce'
import type { Services } from '../core/services'
import type { ReportKitScreen } from './reportKit'
import { storedPurchaseCalls } from './storedPurchaseCalls'

type Id = number | string

declare module '../core/appState' {
  interface AppState {
    /** The stored purchase that is being changed. */
    receiving_id?: Id | null
  }
}

export interface BillChanges {
  rejectThisSaleTrasaction(request: { saleId: Id }): Promise<void>
  rejectThisPurchaseTrasaction(request: object): Promise<void>
  editSalesTransaction(
    saleId: Id,
    num: number,
    prefix: string,
    checkpoint: number,
    bHomeDelivery?: boolean | string
  ): Promise<void>
  editReceivingsTransaction(receivingId: Id): void
}

export function installBillChanges(screen: ReportKitScreen, services: Services): void {
  const { appState, navHandler, salesDataSvc, salesServerApis } = services
  const { rejectPurchaseByIdApi } = restClient(services, storedPurchaseCalls)

  const reject = (send: () => Promise<string | { error: unknown }>) =>
    screen.runAlone(async () => {
      const outcome = await writeOnce(services, { what: 'The rejection', send })
      if (typeof outcome === 'string') screen.showErrorPopUp(outcome, 'Success')
      else screen.handleError(outcome.error)
    })

  const members: BillChanges = {
    rejectThisSaleTrasaction: request => reject(() => salesServerApis.rejectSaleByIdApi(request)),
    rejectThisPurchaseTrasaction: request => reject(() => rejectPurchaseByIdApi(request)),
    async editSalesTransaction(sale_id, num, prefix, invoiceCheckpoint, bHomeDelivery) {
      const question = 'A stored sale is open for changes already. Drop its changes?'
      // The stored sale takes the place of the one in the cart.
      const isCartFree = appState.sale_id
        ? await screen.confirmLoss(question, 'Warning')
        : await freeCart(services).then(() => true, screen.handleError)
      if (!isCartFree) return
      // Stored sales have this mark as a text, "false" too.
      salesDataSvc.setbIsHomeDelivery(String(bHomeDelivery) === 'true')
      Object.assign(appState, { editSales: true, sale_id, editSalesInfo: { sale_id, num, prefix, invoiceCheckpoint } })
      navHandler.push('app.sales')
    },
    editReceivingsTransaction(receiving_id) {
      Object.assign(appState, { editSales: true, receiving_id })
      navHandler.push('app.receivings')
    }
  }
  appState.editSales = false
  Object.assign(screen, members)
}
