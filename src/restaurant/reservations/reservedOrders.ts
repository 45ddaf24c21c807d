/** Orders from the reservations screen: each begins with a look whether its table is reserved. */
import type { Services } from '../../core/services'
import type { TableEntry } from '../restaurantDataSvc/tableEntry'
import type { TableNo } from '../tableDocument'
import type { Reservation } from './reservation'
import type { ReservationScreen } from './ReservationCntrlr'

export interface ReservedOrders {
  takeOrder4ThisTable(table: TableEntry): Promise<void>
  deleteOrdersOfTable(tableNo: TableNo, orderNo: number): Promise<void>
  /** Takes the order of the reservation whose details are on show. */
  reservations4thisReservId(): void
  takeReservationOrderfrmTimeline(reservation: Reservation): void
}

export function installReservedOrders(screen: ReservationScreen, services: Services): void {
  const { appState, modalViews, orderInHand, restaurantDataSvc } = services
  const { confirmAlreadyReserved, NewOrder, takeReservationOrderClose } = screen
  const timelineForm = modalViews.create('Reservations/takeReservationOrderFrmTimeline', screen)

  const members: ReservedOrders & Partial<ReservationScreen> = {
    thisTableOrderDetails: modalViews.create('Restaurant/tablesdetails', screen),

    async takeOrder4ThisTable({ table_no }) {
      screen.TableStruct1.table_no = appState.currentTableNo = table_no
      screen.check4ReservationTakeup({ data: [] })
      screen.thisTableOrderDetails?.show()
      try {
        const answer = await restaurantDataSvc.checkAlreadyReserved(table_no)
        if (appState.currentTableNo === table_no) screen.check4ReservationTakeup(answer)
        // Its number is not kept: another device may take it before this one sends its first KOT.
        await restaurantDataSvc.getMaxOrderNo(table_no)
      } catch (error) {
        screen.handleError(error)
      }
    },
    deleteOrdersOfTable: (tableNo, orderNo) =>
      screen.runAlone(() => restaurantDataSvc.deleteOrdersOfTable(tableNo, orderNo)),
    createNewOrder: (tableNo, guests) =>
      screen.runAlone(async () => {
        const { data } = await restaurantDataSvc.checkAlreadyReserved(tableNo)
        screen.beginOrder(tableNo, { guests })
        if (data.length) screen.makeNewOrderErrMsgModalOpen(data)
        else screen.createNewOrderModalInstance()
      }),
    confirmAlreadyReserved: () => confirmAlreadyReserved('Procede To Order'),
    NewOrder(order) {
      appState.goBacktoreservationmain = true
      return NewOrder(order)
    },
    leaveOrderForm: () => orderInHand.backTo('app.restaurant'),

    reservations4thisReservId() {
      if (screen.reservation_detailsOfClicked)
        screen.takeReservationOrderfrmTimeline(screen.reservation_detailsOfClicked)
    },
    takeReservationOrderfrmTimeline({ reservation_id, table_no }) {
      screen.beginOrder(table_no, { reservation_id })
      timelineForm.show()
    },
    takeReservationOrderClose() {
      timelineForm.hide()
      takeReservationOrderClose()
    }
  }
  Object.assign(screen, members)
}
