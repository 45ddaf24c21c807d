/** The KOTs that the order has: their list, the lines of one, and that one back into the cart. */
import type { Services } from '../../core/services'
import { unlessRefused } from '../../cart/serverSale'
import type { ModalView } from '../../common/overlays/modalViews'
import type { OrderEntry } from '../restaurantDataSvc/tableEntry'
import { defineLive } from '../screenParts'
import type { Kot, KotItem } from '../tableDocument'
import type { KotOfOrder } from '../takeOrderServerApis'
import type { TakeOrderScreen } from './TakeOrderCntrlr'

interface LiveKots {
  /** Nothing for a new order, and for one that is gone. */
  readonly currentTabOrder?: OrderEntry
  readonly totalBill4Order: number
  /** The KOT whose lines are on show. */
  readonly Kot?: Kot
}

export interface KotList extends LiveKots {
  /** As the store server answered them. */
  kotsData: KotOfOrder[]
  sale_id_of_Kot?: Kot['sale_id']
  modalKOTs: ModalView
  modalitems: ModalView

  readKots(): Promise<void>
  showKOTDetails(): void
  closeKOTs(): void
  showKOTItems(kot: Kot): void
  closekotdetails(): void
  /** "KOT Edit". */
  openEditKot(): Promise<void>
  /** Throws what is to be shown. */
  loadKotToCart(): Promise<void>
}

export const priceOf = ({ item_unit_price, otg_price }: KotItem): number => item_unit_price || otg_price || 0

export function installKotList(screen: TakeOrderScreen, services: Services): void {
  const { appState, modalViews, navHandler, orderInHand, takeOrderServerApis } = services
  const kots = () => orderInHand.liveOrder()?.Kots ?? []

  const members: Omit<KotList, keyof LiveKots> = {
    kotsData: [],
    modalKOTs: modalViews.create('Restaurant/KOTs', screen),
    modalitems: modalViews.create('Restaurant/Kotdetails', screen),

    async readKots() {
      try {
        const { orderItems } = (await takeOrderServerApis.getItemsForTableOrderApi(orderInHand.key())).data
        for (const item of orderItems.flatMap(({ doc }) => doc.sales_items))
          Object.assign(item, {
            item_unit_price: priceOf(item),
            quantity_purchased: Number(item.quantity_purchased)
          })
        Object.assign(screen, { kotsData: orderItems, kotnum4Order: orderItems.length })
      } catch (error) {
        screen.handleError(error)
      }
    },
    showKOTDetails: () => screen.modalKOTs.show(),
    closeKOTs: () => screen.modalKOTs.hide(),
    showKOTItems({ sale_id }) {
      if (!screen.canChangeOrder(orderInHand.key().order_no))
        return screen.showAlertPopup('Alert', 'This order cant be edited, because bill is already generated')
      screen.sale_id_of_Kot = sale_id
      screen.modalitems.show()
    },
    closekotdetails: () => screen.modalitems.hide(),
    openEditKot: () =>
      screen.runAlone(async () => {
        if (!(await screen.mayDropBill())) return
        orderInHand.checkCartIsSent()
        await screen.loadKotToCart()
        screen.closekotdetails()
        screen.closeKOTs()
        if (appState.currentTableOrder && appState.currentState !== 'app.takeOrder')
          navHandler.goBackTo('app.takeOrder')
      }),
    async loadKotToCart() {
      const [order, kotIdToEdit] = [appState.currentTableOrder, screen.sale_id_of_Kot]
      const kotAsListed = JSON.stringify(screen.Kot?.kot_items)
      const answer = unlessRefused(await takeOrderServerApis.loadKotToCartApi({ sale_id: kotIdToEdit }))
      if (appState.currentTableOrder !== order) return
      const edited = { kotIdToEdit, kotAsListed, kotToEdit: answer.cart }
      Object.assign(appState, edited, { isOpenKotEdit: true, isBillInCart: false })
      await screen.syncServerResult(answer)
    }
  }
  Object.assign(screen, members)
  defineLive<LiveKots>(screen, {
    currentTabOrder: () => orderInHand.liveOrder(),
    totalBill4Order: () => kots().reduce((sum, { KOT_bill }) => sum + Number(KOT_bill), 0),
    Kot: () => kots().find(({ sale_id }) => sale_id === screen.sale_id_of_Kot)
  })
}
