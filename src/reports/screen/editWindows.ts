/** The windows that change the header of a stored sale or purchase, or delete it. */
import { saleEditData, type ListedName, type SaleEditHost } from '../../bills/saleEditHost'
import type { ModalView } from '../../common/overlays/modalViews'
import type { CommonValidationKit } from '../../common/screenKit'
import { writeOnce } from '../../common/writeOnce'
import type { Services } from '../../core/services'
import type { TransKind } from '../../transactions/documents/transDoc'
import type { EditedPurchase } from '../reportsServerApis'

export interface EditWindows extends CommonValidationKit, Omit<SaleEditHost, 'elementAddCall'> {
  modalSaleEdit: ModalView
  openSalesEdit(saleid: number | string): Promise<void>

  modalRecvEdit: ModalView
  /** Absent until it is loaded. */
  recvInfo?: EditedPurchase
  suppliersList: readonly ListedName[]
  openRecvEdit(recv_id: number | string): Promise<void>
  closeRecvEdit(): void
  saveEditReceivings(purchase: EditedPurchase): Promise<void>
  deleteRecv(purchase: EditedPurchase): Promise<void>

  /** What the store server said to the last change. */
  message?: string | false
}

const MESSAGE_MS = 2000

export function installEditWindows(
  screen: EditWindows,
  services: Services,
  onChanged: (kind: TransKind) => unknown
): void {
  const { modalViews, reportsServerApis: server } = services
  const windowOf = (kind: TransKind) => (kind === 'sale' ? screen.modalSaleEdit : screen.modalRecvEdit)
  let openings = 0

  /** Empty until its own answer has come: Delete must never act on the bill before. */
  async function open(kind: TransKind, load: () => Promise<Partial<EditWindows>>): Promise<void> {
    const opening = ++openings
    Object.assign(screen, { salesInfo: undefined, recvInfo: undefined })
    windowOf(kind).show()
    try {
      const loaded = await load()
      if (opening === openings) Object.assign(screen, loaded)
    } catch (error) {
      if (opening === openings) windowOf(kind).hide()
      screen.handleError(error)
    }
  }

  const change = (kind: TransKind, send: () => Promise<{ message: string }>) =>
    screen.runAlone(async () => {
      screen.message = (await writeOnce(services, { what: 'The change', send })).message
      setTimeout(() => void (screen.message = false), MESSAGE_MS)
      windowOf(kind).hide()
      await onChanged(kind)
    })

  const members: Partial<EditWindows> = {
    modalSaleEdit: modalViews.create('Reports/saleEdit', screen),
    openSalesEdit: saleid =>
      open('sale', async () => {
        const { employees, my_info } = (await server.getSaleEditApi({ saleid })).data
        return { employees, salesInfo: my_info }
      }),
    closeSalesEdit: () => screen.modalSaleEdit.hide(),
    saveEditSales: sale => change('sale', () => server.saveEditSalesApi(saleEditData(sale))),
    deleteSale: sale => change('sale', () => server.deleteSalesApi(sale)),

    modalRecvEdit: modalViews.create('Reports/RecevingsEdit', screen),
    suppliersList: [],
    openRecvEdit: recv_id =>
      open('purchase', async () => {
        const { employees, my_info } = (await server.getRecvEditApi({ recv_id })).data
        return { employees, recvInfo: my_info, suppliersList: await server.getSuppliersApi() }
      }),
    closeRecvEdit: () => screen.modalRecvEdit.hide(),
    saveEditReceivings: purchase => change('purchase', () => server.saveEditRecvApi(recvEditData(purchase))),
    async deleteRecv(purchase) {
      const question = `Delete purchase ${purchase.receiving_id}? Its goods leave the stock.`
      if (await screen.confirmLoss(question, 'Delete Purchase'))
        await change('purchase', () => server.deleteRecvApi(purchase))
    }
  }
  Object.assign(screen, members)
}

const recvEditData = ({
  receiving_id,
  receiving_time,
  supplier_id,
  invoice_number,
  employee_id,
  comment
}: EditedPurchase) => ({
  recv_id: receiving_id,
  date: receiving_time,
  supplier_id,
  invoice_number,
  employee_id,
  comment,
  submit: 'Submit'
})
