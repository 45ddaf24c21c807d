/** Beginning an order at a table, reserved or not, and going on with one. The reservations screen has this part too. */
import type { Services } from '../../core/services'
import type { ModalView } from '../../common/overlays/modalViews'
import type { CommonValidationKit } from '../../common/screenKit'
import type { Reservation } from '../reservations/reservation'
import type { OrderEntry } from '../restaurantDataSvc/tableEntry'
import type { NewOrderRecord, TableNo } from '../tableDocument'

export interface NewOrderKit {
  /** The order that is being begun; a fresh record for each. */
  TableStruct1: NewOrderRecord
  /** The table's details, where the screen has them. */
  thisTableOrderDetails?: ModalView
  /** The table is reserved now, by that reservation. */
  reservationTakeup: boolean
  reservation_id?: Reservation['reservation_id']
  /** The notice of a reserved table, and what it lists. */
  makeNewOrderErrMsg: boolean
  makeNewOrderErrData: Reservation[]

  /** Makes the record and closes the table's details. */
  beginOrder(tableNo: TableNo, details?: Partial<NewOrderRecord>): void
  createNewOrder(tableNo: TableNo, guests?: number): unknown
  NewOrder(order: NewOrderRecord): Promise<void>
  /** Goes on with an order that the table has. */
  processThisOrder(order: OrderEntry): Promise<void>
  createNewOrderModalInstance(): void
  closeInfo(): void
  /** Where the user goes from an order's form that is closed. */
  leaveOrderForm(): void

  check4ReservationTakeup(answer: { data: Reservation[] }): void
  makeNewOrderErrMsgModalOpen(reservations: Reservation[]): void
  createmakeNewOrderErrMsgModalInstance(): void
  makeNewOrderErrMsgModalclose(): void
  confirmAlreadyReserved(title?: string): void
  takeReservationOrder(tableNo: TableNo): void
  takeReservationOrderClose(): void
}

export function installNewOrder(screen: NewOrderKit & CommonValidationKit, services: Services): void {
  const { modalViews, navHandler, orderInHand, restaurantDataSvc } = services
  const orderForm = modalViews.create('Restaurant/takeNewOrder', screen)
  const reservationForm = modalViews.create('Reservations/takeReservationOrder', screen)
  const notice = modalViews.create('Restaurant/makeNewOrderErrMsg', screen)

  function close(form: ModalView): void {
    screen.makeNewOrderErrMsg = false
    form.hide()
    screen.leaveOrderForm()
  }

  const members: NewOrderKit = {
    TableStruct1: restaurantDataSvc.TableStruct1FrmDSVC(),
    reservationTakeup: false,
    makeNewOrderErrMsg: false,
    makeNewOrderErrData: [],

    beginOrder(table_no, details) {
      screen.TableStruct1 = { table_no, reservation_id: '', order_desc: '', ...details }
      screen.thisTableOrderDetails?.hide()
    },
    createNewOrder(tableNo, guests = 0) {
      screen.beginOrder(tableNo, { guests: guests >= 1 ? Math.floor(guests) : 0 })
      return screen.NewOrder(screen.TableStruct1)
    },
    NewOrder: order =>
      screen.runAlone(() => orderInHand.take(order, { currentTableNo: order.table_no, newOrder4table: true })),
    processThisOrder: order =>
      screen.runAlone(() => orderInHand.take(order, { processOrder: true, newOrder4table: false })),
    createNewOrderModalInstance: () => orderForm.show(),
    closeInfo: () => close(orderForm),
    leaveOrderForm: () => navHandler.pop(),

    check4ReservationTakeup({ data: [first] }) {
      Object.assign(screen, { reservationTakeup: Boolean(first), reservation_id: first?.reservation_id })
    },
    makeNewOrderErrMsgModalOpen(reservations) {
      Object.assign(screen, { makeNewOrderErrMsg: true, makeNewOrderErrData: reservations })
      screen.createmakeNewOrderErrMsgModalInstance()
    },
    createmakeNewOrderErrMsgModalInstance: () => notice.show(),
    makeNewOrderErrMsgModalclose() {
      screen.makeNewOrderErrMsg = false
      notice.hide()
    },
    confirmAlreadyReserved(title = 'Proceed To Order') {
      const leave = () => screen.makeNewOrderErrMsgModalclose()
      const occupy = () => {
        leave()
        screen.createNewOrderModalInstance()
      }
      screen.confirmPopup('Do you want Occupy Reserved Table?', title, occupy, leave)
    },
    takeReservationOrder(tableNo) {
      screen.beginOrder(tableNo, { reservation_id: screen.reservation_id })
      reservationForm.show()
    },
    takeReservationOrderClose: () => close(reservationForm)
  }
  Object.assign(screen, members)
}
