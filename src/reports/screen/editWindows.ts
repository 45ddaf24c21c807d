/** The windows that change the header of a stored sale or purchase, or delete it. */
import { saleEditData, type ListedName, type SaleEditHost } from '../../bills/saleEditHost'
import type { ModalView } from '../../common/overlays/modalViews'
import type { CommonValidationKit } from '../../common/screenKit'
import { LostAnswer, writeOnce, type Write } from '../../common/writeOnce'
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

type Change = Write<{ message: string }, { message: string }>

const MESSAGE_MS = 2000
const EDITED_FIELDS = ['invoice_number', 'customer_id', 'supplier_id', 'employee_id', 'comment'] as const

type EditedFields = Partial<Record<(typeof EDITED_FIELDS)[number], number | string>>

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

  const change = (kind: TransKind, write: Change) =>
    screen.runAlone(async () => {
      try {
        screen.message = (await writeOnce(services, write)).message
        setTimeout(() => void (screen.message = false), MESSAGE_MS)
      } catch (error) {
        if (!(error instanceof LostAnswer && error.mayBeStored)) throw error
        // The report is asked again, and shows what is true.
        screen.handleError(error)
      }
      windowOf(kind).hide()
      await onChanged(kind)
    })
  const remove = (kind: TransKind, send: Change['send']) => change(kind, { what: 'The deletion', send })

  const members: Partial<EditWindows> = {
    modalSaleEdit: modalViews.create('Reports/saleEdit', screen),
    openSalesEdit: saleid =>
      open('sale', async () => {
        const { employees, my_info } = (await server.getSaleEditApi({ saleid })).data
        return { employees, salesInfo: my_info }
      }),
    closeSalesEdit: () => screen.modalSaleEdit.hide(),
    saveEditSales: sale =>
      change('sale', {
        what: 'The change',
        send: () => server.saveEditSalesApi(saleEditData(sale)),
        check: () => findSaved(sale, server.getSaleEditApi({ saleid: sale.sale_id }))
      }),
    deleteSale: sale => remove('sale', () => server.deleteSalesApi(sale)),

    modalRecvEdit: modalViews.create('Reports/RecevingsEdit', screen),
    suppliersList: [],
    openRecvEdit: recv_id =>
      open('purchase', async () => {
        const { employees, my_info } = (await server.getRecvEditApi({ recv_id })).data
        return { employees, recvInfo: my_info, suppliersList: await server.getSuppliersApi() }
      }),
    closeRecvEdit: () => screen.modalRecvEdit.hide(),
    saveEditReceivings: purchase =>
      change('purchase', {
        what: 'The change',
        send: () => server.saveEditRecvApi(recvEditData(purchase)),
        check: () => findSaved(purchase, server.getRecvEditApi({ recv_id: purchase.receiving_id }))
      }),
    async deleteRecv(purchase) {
      const question = `Delete purchase ${purchase.receiving_id}? Its goods leave the stock.`
      if (await screen.confirmLoss(question, 'Delete Purchase'))
        await remove('purchase', () => server.deleteRecvApi(purchase))
    }
  }
  Object.assign(screen, members)
}

async function findSaved(edited: EditedFields, loading: Promise<{ data: { my_info: EditedFields } }>) {
  const stored = (await loading).data.my_info
  const isSaved = EDITED_FIELDS.every(field => String(stored[field] ?? '') === String(edited[field] ?? ''))
  return isSaved ? { message: 'The change was saved.' } : undefined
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
