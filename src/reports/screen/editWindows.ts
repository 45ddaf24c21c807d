/** The windows that change the header of a stored sale or purchase, or delete it. */
import { headerWindow } from '../../bills/headerWindow'
import { installSaleEdit, type SaleEdit } from '../../bills/saleEdit'
import type { ListedName } from '../../bills/saleEditHost'
import type { ModalView } from '../../common/overlays/modalViews'
import type { CommonValidationKit } from '../../common/screenKit'
import type { Services } from '../../core/services'
import type { TransKind } from '../../transactions/documents/transDoc'
import type { EditedPurchase } from '../reportsServerApis'

/**
 * Adds the sale and purchase edit windows to a screen. Sales are left to `installSaleEdit`;
 * purchases use the four functions of `headerWindow`, fed with calls to the store server. Both get
 * a callback from `afterChange`, which shows the server's message and reports the kind of
 * transaction changed, so that the screen's owner can react.
 */
export interface EditWindows extends CommonValidationKit, SaleEdit {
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
  const { reportsServerApis: server } = services
  // Takes the kind first, so one function serves both windows.
  const afterChange = (kind: TransKind) => (message?: string) => {
    screen.message = message
    setTimeout(() => void (screen.message = false), MESSAGE_MS)
    // Runs at once, not after the message has gone, and its result is handed back to the caller.
    return onChanged(kind)
  }
  installSaleEdit(screen, services, server, afterChange('sale'))

  const { view, open, save, remove } = headerWindow<EditedPurchase>(
    screen,
    services,
    { template: 'Reports/RecevingsEdit', field: 'recvInfo' },
    afterChange('purchase')
  )
  // Serves both the opening of the window and, as the last argument of `save`, a new read of the
  // stored purchase.
  const read = async (recv_id: number | string) => (await server.getRecvEditApi({ recv_id })).data

  const members: Partial<EditWindows> = {
    modalRecvEdit: view,
    suppliersList: [],
    openRecvEdit: recv_id =>
      open(async () => {
        const { employees, my_info } = await read(recv_id)
        // `recvInfo` has to match the `field` named above. The suppliers are asked for after the
        // purchase, and if either call fails nothing is returned to fill the window.
        return { employees, recvInfo: my_info, suppliersList: await server.getSuppliersApi() }
      }),
    closeRecvEdit: () => view.hide(),
    saveEditReceivings: purchase =>
      save(
        purchase,
        header => server.saveEditRecvApi(recvEditData(header)),
        () => read(purchase.receiving_id)
      ),
    async deleteRecv(purchase) {
      const question = `Delete purchase ${purchase.receiving_id}? Its goods leave the stock.`
      // Without a yes to the question, no request is sent.
      if (await screen.confirmLoss(question, 'Delete Purchase')) await remove(() => server.deleteRecvApi(purchase))
    }
  }
  Object.assign(screen, members)
}

/**
 * Picks and renames what the server is sent: `receiving_id` 12 goes out as `recv_id` 12 and
 * `receiving_time` as `date`. Other fields of the purchase are dropped, so a new editable field
 * must be added here too.
 */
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
