/** The window for a stored sale's header, of the reports and of the till's history. Each has its own table of calls. */
import type { ModalView } from '../common/overlays/modalViews'
import type { CommonValidationKit } from '../common/screenKit'
import type { Services } from '../core/services'
import { headerWindow, type OnChanged, type Said } from './headerWindow'
import type { EditedSale, EditEmployee, SaleEditHost } from './saleEditHost'

/**
 * What the installer puts on the screen, plus the `customersList` that must be there already.
 * `elementAddCall` is left out because the installer does not set it.
 */
export interface SaleEdit extends Omit<SaleEditHost, 'elementAddCall'> {
  modalSaleEdit: ModalView
  openSalesEdit(saleid: number | string): Promise<void>
}

/**
 * `saveEditSalesApi` gets the flat record that `saleEditData` builds, while `deleteSalesApi` gets
 * the sale as the window passed it.
 */
interface SaleEditCalls {
  getSaleEditApi(asked: {
    saleid: number | string
  }): Promise<{ data: { employees: EditEmployee[]; my_info: EditedSale } }>
  saveEditSalesApi(edited: object): Promise<Said>
  deleteSalesApi(sale: EditedSale): Promise<Said>
}

/** The screen brings its own `customersList`. */
export function installSaleEdit(
  screen: CommonValidationKit,
  services: Services,
  server: SaleEditCalls,
  onChanged: OnChanged
): void {
  // `field` must match the key under which `openSalesEdit` returns the header: `open` clears that
  // field, then clones the loaded value as the base for finding out what was edited.
  const { view, open, save, remove } = headerWindow<EditedSale>(
    screen,
    services,
    { template: 'Reports/saleEdit', field: 'salesInfo' },
    onChanged
  )
  // Serves opening and saving alike: a save reads the header again before it sends, and the check
  // for whether a change was stored reads it too.
  const read = async (saleid: number | string) => (await server.getSaleEditApi({ saleid })).data

  const members: Omit<SaleEdit, 'customersList'> = {
    modalSaleEdit: view,
    openSalesEdit: saleid =>
      open(async () => {
        // `open` copies the whole returned object onto the screen, so the employees for the
        // drop-down arrive together with the header.
        const { employees, my_info } = await read(saleid)
        return { employees, salesInfo: my_info }
      }),
    closeSalesEdit: () => view.hide(),
    // `header` is the edit merged into a fresh read, not `sale` itself, so `saleEditData` must be
    // given `header`. `sale` supplies the id for reading.
    saveEditSales: sale =>
      save(
        sale,
        header => server.saveEditSalesApi(saleEditData(header)),
        () => read(sale.sale_id)
      ),
    // Without a yes nothing is sent and the window stays open. After a deletion the window closes
    // and `onChanged` runs. No check is passed along, unlike for a save.
    async deleteSale(sale) {
      const question = `Delete sale ${sale.sale_id}? Its goods go back into stock, and its payments leave the books.`
      if (await screen.confirmLoss(question, 'Delete Sale')) await remove(() => server.deleteSalesApi(sale))
    }
  }
  // `salesInfo` and `employees` are not among the members; they appear on the screen when a sale
  // is opened.
  Object.assign(screen, members)
}

/** What a save sends. */
const saleEditData = (sale: EditedSale) => ({
  sale_id: sale.sale_id,
  sale_date: sale.sale_time ?? '',
  invoice_number: sale.invoice_number ?? '',
  customer_id: sale.customer_id ?? '',
  employee_id: sale.employee_id ?? '',
  comment: sale.comment ?? '',
  recv_id: '',
  date: '',
  supplier_id: '',
  submit: 'Submit'
})
