/** Guests who pay apart: units move from the order's lines to a second order, on a copy until it is sent. */
import { SPLIT_BILL } from '../../cart/servedOrder'
import { roundFinely } from '../../common/numbers/rounding'
import type { Services } from '../../core/services'
import type { ModalView } from '../../common/overlays/modalViews'
import { writeOnce } from '../../common/writeOnce'
import { confirmOnce } from '../screenParts'
import type { KotItem } from '../tableDocument'
import type { SplitBillData, SplitLine } from '../takeOrderServerApis'
import type { TakeOrderScreen } from './TakeOrderCntrlr'

export interface SplitBill {
  modalForSplit: ModalView
  /** The main side: the lines of each KOT. */
  orderditems: KotItem[][]
  /** The split side, by the place of the line that the units are from. */
  item4split: Record<string, SplitLine>

  /** @unused */
  showSplit(): void
  closesplit(): void
  /** `indx`: the line's place in its KOT; `index`: the KOT's. */
  getfrmSplit(line: KotItem, indx: number, index: number): void
  addBackToMainSplit(key: string): void
  CompleteSplitconfirm(): void
  splitBill(): Promise<void>
}

export function installSplitBill(screen: TakeOrderScreen, services: Services): void {
  const { appState, modalViews, orderInHand, takeOrderServerApis, utilsSvc } = services

  function splitBillData(): SplitBillData {
    const { table_no, order_no } = orderInHand.key()
    return {
      tableno4split: table_no,
      order_no4split: order_no,
      guest_no: appState.currentTableOrder?.guests,
      order_desc: SPLIT_BILL,
      mainSplitBill: screen.orderditems,
      newSplitBill: screen.item4split,
      reservation: appState.currentTableOrder?.reservation_id
    }
  }

  const members: SplitBill = {
    modalForSplit: modalViews.create('Restaurant/split', screen),
    orderditems: [],
    item4split: {},

    showSplit() {
      Object.assign(screen, {
        orderditems: utilsSvc.clone(screen.kotsData.map(({ doc }) => doc.sales_items)),
        item4split: {}
      })
      screen.modalForSplit.show()
    },
    closesplit: () => screen.modalForSplit.hide(),
    getfrmSplit(line, indx, index) {
      const key = `${index}_${indx}`
      screen.item4split[key] ??= { ...line, index, indx, quantity_purchased: 0 }
      moveUnit(screen.orderditems[index][indx], screen.item4split[key])
    },
    addBackToMainSplit(key) {
      const entry = screen.item4split[key]
      moveUnit(entry, screen.orderditems[entry.index][entry.indx])
    },
    CompleteSplitconfirm: () => confirmOnce(screen, 'split Bill', 'split Bill?', () => screen.splitBill()),
    splitBill: () =>
      screen.runAlone(async () => {
        await writeOnce(services, { what: 'The split', send: () => takeOrderServerApis.splitBillApi(splitBillData()) })
        orderInHand.backTo('app.restaurant')
      })
  }
  Object.assign(screen, members)
}

/** Moves one unit. Of a dish that is sold by weight there may be less than one left: then all of it moves. */
function moveUnit(from: KotItem, to: KotItem): void {
  const quantity = Math.min(1, from.quantity_purchased)
  from.quantity_purchased = roundFinely(from.quantity_purchased - quantity)
  to.quantity_purchased = roundFinely(to.quantity_purchased + quantity)
}
