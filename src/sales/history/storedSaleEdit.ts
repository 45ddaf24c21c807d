/** The window that changes the header of a stored sale, or deletes it. */
import { saleEditData, type SaleEditHost } from '../../bills/saleEditHost'
import type { ModalView } from '../../common/overlays/modalViews'
import { writeOnce } from '../../common/writeOnce'
import type { Services } from '../../core/services'
import type { SalesScreen } from '../SalesCntrlr'

export interface StoredSaleEdit extends Omit<SaleEditHost, 'elementAddCall'> {
  openSalesEdit(saleid: number | string): Promise<void>
}

const MESSAGE_MS = 2000

export function installStoredSaleEdit(screen: SalesScreen, services: Services): void {
  const { customerDataSvc, modalViews, salesServerApis: server } = services
  let view: ModalView | undefined

  const change = (send: () => Promise<{ message: string }>) =>
    screen.runAlone(async () => {
      const { message } = await writeOnce<{ message: string }>(services, { what: 'The change', send })
      screen.showFlashMessage(message, true, MESSAGE_MS)
      screen.closeSalesEdit()
      await screen.getTakings()
    })

  const members: StoredSaleEdit = {
    customersList: customerDataSvc.getAllCustomers(),
    openSalesEdit: saleid =>
      screen.runAlone(async () => {
        const { employees, my_info } = (await server.getSaleEditApi({ saleid })).data
        Object.assign(screen, { employees, salesInfo: my_info })
        view ??= modalViews.create('Reports/saleEdit', screen)
        view.show()
      }),
    closeSalesEdit: () => view?.hide(),
    saveEditSales: sale => change(() => server.saveEditSalesApi(saleEditData(sale))),
    deleteSale: sale => change(() => server.deleteSalesApi(sale))
  }
  Object.assign(screen, members)
}
