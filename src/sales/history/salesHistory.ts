/** Today's sales with their papers. Looking at one leaves the sale in progress alone. */
import { markRaw } from 'vue'
import type { Takings } from '../../cart/salesServerApis'
import type { StoredSale } from '../../cart/serverSale'
import type { ModalView } from '../../common/overlays/modalViews'
import type { Services } from '../../core/services'
import type { SalesScreen } from '../SalesCntrlr'

export interface SalesHistory {
  /** Absent until they are read. */
  takings?: Takings
  /** Leads to the history; there it reads them anew. */
  getTakings(): Promise<void>
  resetSales(): Promise<void>
  showReceiprforSale(saleid: number): Promise<void>
  getInvoice(saleid: number): Promise<void>
  showInvoice(sale: StoredSale): void
  closeInvoice(): void
  /** The store server has it printed. */
  printShow(saleid: number): Promise<void>
}

export function installSalesHistory(screen: SalesScreen, services: Services): void {
  const { appState, modalViews, navHandler, salesServerApis } = services
  let invoice: ModalView | undefined

  const members: SalesHistory = {
    async getTakings() {
      if (appState.currentState !== 'app.managesales') return navHandler.push('app.managesales')
      try {
        screen.takings = markRaw(await salesServerApis.getTakingsApi())
      } catch (error) {
        screen.handleError(error)
      }
    },
    resetSales: () =>
      screen.runAlone(async () => {
        await salesServerApis.resetWholeSaleApi()
        await screen.getTakings()
      }),
    showReceiprforSale: saleid =>
      screen.runAlone(async () => {
        const { taxesData = [], ...sale } = (await salesServerApis.getReceiptApi({ saleid })).data
        const cart = sale.cart.map(line => ({ ...line, taxes: taxesData.filter(tax => tax.item_id === line.item_id) }))
        screen.showReceipt({ ...sale, cart })
      }),
    getInvoice: saleid =>
      screen.runAlone(async () => screen.showInvoice((await salesServerApis.getInvoiceApi({ saleid })).data)),
    showInvoice(sale) {
      screen.receiptSale = sale
      if (invoice?.isShown) return
      invoice = modalViews.create('Common/invoice', screen)
      invoice.show()
    },
    closeInvoice: () => invoice?.remove(),
    printShow: saleid =>
      screen.runAlone(async () => {
        await salesServerApis.printReceiptApi({ saleid })
        screen.showToast(`Sale #${saleid} was sent to the printer`)
      })
  }
  Object.assign(screen, members)
}
