// @vitest-environment happy-dom
import dayjs from 'dayjs'
import { expect, it, onTestFinished, vi } from 'vitest'
import { mountTemplate } from '../../../test/harness/mountTemplate'
import { RESTAURANT } from '../../../test/harness/openOrder'
import { openScreen, serverForTests } from '../../../test/harness/openScreen'
import { signIn } from '../../../test/harness/testClient'
import type { ReservationScreen } from './ReservationCntrlr'

const shop = serverForTests(RESTAURANT)

async function openReservations() {
  const device = await openScreen<ReservationScreen>('app.reservationsMain', { shop, user: 'waiter' })
  const view = await mountTemplate('Reservations/reservationsMain', device.screen)
  await view.sees('Reserved: 1')
  const openTable = (number: string) =>
    device.screen.takeOrder4ThisTable(device.screen.tablesData.find(({ table_no }) => table_no === number)!)
  return { ...device, view, openTable }
}

it('shows who has reserved a table before others sit down at it', async () => {
  const { answer, arrivedAt, openTable, services, view } = await openReservations()
  await openTable('16')
  await view.press('Create New Order')
  await view.sees('This Table is reserved for Below time Period')
  await view.press('its ok procede')
  expect(await answer('Ok')).toBe('Procede To Order\nDo you want Occupy Reserved Table?')
  await view.press("Let's Take Order")
  await arrivedAt('app.takeOrder')
  expect(services.appState.currentTableOrder).toMatchObject({ table_no: '16', guests: 1, reservation_id: '' })
})

it('gives a reservation to its own order only', async () => {
  const { openTable, screen, view } = await openReservations()
  await openTable('16')
  await view.press('Take Order For Reservation')
  expect(screen.TableStruct1.reservation_id).toBe(1)
  await screen.createNewOrder('11')
  expect([screen.TableStruct1.reservation_id, screen.makeNewOrderErrMsg]).toEqual(['', false])
})

it('checks the span and the number of a new reservation, and offers the tables that are free', async () => {
  const { screen } = await openReservations()
  await screen.makeNewReservationOpen()
  const { bookingTime: start, bookingEndTime: end } = screen.newReservation
  expect(dayjs(end).diff(start, 'minute')).toBe(30)
  vi.useFakeTimers({ toFake: ['Date'], now: dayjs(start).add(2, 'minute').toDate() })
  onTestFinished(() => void vi.useRealTimers())
  screen.setEndTime(start)
  expect(screen.pastTime).toBe(false)
  screen.setEndTime(dayjs().subtract(1, 'hour').toDate())
  expect([screen.pastTime, screen.newReservation.bookingEndTime]).toEqual([true, end])
  screen.newReservation.bookingEndTime = start
  screen.checkStartIsLess()
  expect(screen.isEndTimeGrater).toBe(true)

  const typed = async (...numbers: string[]) => {
    for (const number of numbers) await screen.checkpattern(/^\d*$/.test(number), number)
    return [screen.newReservation.contactInfo, screen.showErrMsg4ReserveContact]
  }
  expect([await typed('9', '9x'), await typed('98', '98x')]).toEqual([
    ['', false],
    ['98', true]
  ])

  await screen.selectTable4reservation(start, end)
  expect(['15', '16'].map(number => screen.tablesAvailable4Reservation.includes(number))).toEqual([true, false])
})

it('finds reservations by number and by period, and deletes one', async () => {
  const { answer, screen, view } = await openReservations()
  await view.type('Search Mobile Number', '99001')
  expect(view.texts('.table-head')).toEqual(['Table No G1'])

  await screen.openReservationbetween()
  await view.press('Show')
  await view.sees('table no G1')
  screen.goForReservationOrder(screen.data4ReservationBetweenTimePeriod[1])
  await view.press('Delete')
  await answer('Ok')
  await view.sees('This table has no reservation.')
  screen.timelineOpen()
  expect(screen.timelineEntries.map(({ title }) => title)).toEqual(['table no 16'])
})

it('finds what another device has booked meanwhile', async () => {
  const { server, view } = await openReservations()
  const call = await signIn(server, 'waiter')
  // Still today, however late the test runs.
  const bookingTime = dayjs().endOf('day').subtract(1, 'minute')
  const span = { bookingTime, bookingEndTime: bookingTime.add(1, 'hour') }
  const booking = { ...span, contactInfo: '9777012345', table_no: '15', Reservation_desc: '' }
  expect(await call('post', 'tableReservations/makeNewReservationApi', booking)).toMatchObject({ status: 200 })
  await view.type('Search Mobile Number', '9777')
  await vi.waitFor(() => expect(view.texts('.table-head')).toEqual(['Table No 15']))
})
