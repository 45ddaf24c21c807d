// @vitest-environment happy-dom
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import dayjs from 'dayjs'
import { Server } from 'socket.io'
import { io } from 'socket.io-client'
import { expect, it, onTestFinished, vi } from 'vitest'
import { mountTemplate } from '../../../test/harness/mountTemplate'
import { noteFault } from '../../../test/harness/faults'
import { openScreen, serverForTests, signedInDevice } from '../../../test/harness/openScreen'
import { tradeAt } from '../../../test/harness/trade'
import { menuEntries } from '../../shell/menuEntries'
import type { RemoteHomeScreen } from './homeControllers'
import type { RemoteReportsScreen } from './iotReportsCntrlr'
import type { RemoteListScreen } from './listControllers'

const shop = serverForTests({ plain: noteFault })

// Runs against a real socket server in place of the gateway, to cover the request, bad answers, a
// lost connection and the leaving of the screen in one sequence. The steps build on each other, so
// their order matters.
it("follows the gateway's summaries while its screen is open", async () => {
  const http = createServer()
  const gateway = new Server(http, { cors: { origin: '*' } })
  // Port 0 lets the system choose a free one.
  await new Promise<void>(resolve => http.listen(0, '127.0.0.1', resolve))
  onTestFinished(() => gateway.close())
  const requests: string[] = []
  const push = (text: string) => gateway.emit('todaysSalesummary', text)
  // `push` returns the new length, so the first request is answered with a total of 1 and the
  // second with 2. The record with 99 shows that only the first record of an answer counts.
  gateway.on('connection', link =>
    link.on('toTendrik', (text: string) => push(JSON.stringify([{ total: requests.push(text) }, { total: 99 }])))
  )

  const { services, open } = await signedInDevice({ shop })
  // Leads to the port of the test, as the screen itself asks for port 4080. It doesn't connect
  // until the controller asks for a connection, and the short delay keeps the reconnection below
  // quick.
  const link = io(`http://127.0.0.1:${(http.address() as AddressInfo).port}`, {
    autoConnect: false,
    reconnectionDelay: 10,
    transports: ['websocket']
  })
  const connect = vi.spyOn(services.socketClient, 'connect').mockImplementation(() => link.connect())
  const screen = await open<RemoteHomeScreen>('app.iHome')
  const shows = (summary: object) => vi.waitFor(() => expect(screen.salesSummary).toEqual(summary))
  await shows({ total: 1 })
  expect([connect.mock.calls, requests]).toEqual([
    [['http://127.0.0.1:4080']],
    ['{"cmd":"reports","path":"todaysSalesummary","prms":""}']
  ])

  // This listener is added after that of the controller and so runs after it. Once `heard`
  // resolves, the bad text has been dealt with; without the wait the old summary would be found
  // simply because nothing had arrived yet.
  const heard = new Promise(resolve => link.once('todaysSalesummary', resolve))
  push('{not JSON')
  await heard
  expect(screen.salesSummary).toEqual({ total: 1 })
  // Valid JSON without a record empties the summary, where text that is no JSON leaves it alone.
  push('null')
  await shows({})

  // Closing the transport beneath the socket looks like a lost connection, after which the client
  // connects again by itself. The controller then repeats its request, the second, hence the total
  // of 2.
  for (const socket of gateway.sockets.sockets.values()) socket.conn.close()
  await shows({ total: 2 })
  // Connecting again must not add a second listener for the summaries.
  expect(link.listeners('todaysSalesummary')).toHaveLength(1)
  // Opening another screen ends the scope of this one, which has to close the connection.
  await open('app.iotReports')
  await vi.waitFor(() => expect(gateway.sockets.sockets.size).toBe(0))
})

it("shows today's sales of the store server", async () => {
  const { services, open } = await signedInDevice({ shop })
  const trade = await tradeAt(shop.server)
  const beforeSale = Date.now()
  await trade.sell({ lines: [{ item: 1 }] })
  const { rowtotal } = await services.salesServerApis.getTakingsApi()
  const view = await mountTemplate('iotTemplates/iotHome', await open('app.iotHome'))
  await vi.waitFor(() => expect(view.texts('.money')[3]).toBe(services.displayFilters.money(rowtotal)))

  // Bounds that were sent hold as they are: the server's days may begin at another hour.
  const reportSince = (start_date: Date) => services.reportsServerApis.SaleDetRep({ start_date })
  // Asks from just before the sale and from half a minute ahead. The second must find nothing,
  // which it would not if the bound were widened to the whole day.
  const listed = await Promise.all([beforeSale, Date.now() + 30_000].map(time => reportSince(new Date(time))))
  expect(listed.map(({ summ_data }) => summ_data?.length)).toEqual([1, 0])
})

it("adds up today's sales where the store server's day begins at another hour", async () => {
  const { services, open } = await signedInDevice({ shop })
  const row = { quantity: 1.1, subtotal: 10, total: 11, tax: 1, cost: 6, profit: 4 }
  // As plain floating-point numbers 1.1 and 2.2 make 3.3000000000000003, so the 3.3 expected below
  // also shows that the sum is rounded.
  const data = [row, { ...row, quantity: 2.2 }]
  vi.spyOn(services.reportsServerApis, 'SaleSumRep').mockResolvedValue({ data } as never)
  const { salesSummary } = await open<RemoteHomeScreen>('app.iotHome')
  expect(salesSummary).toEqual({ quantity_purchased: 3.3, subtotal: 20, total: 22, tax: 2, cost: 12, profit: 8 })
})

it('sends the dates of the preset, and the type of purchases as the store server knows it', async () => {
  const { screen, services, arrivedAt } = await openScreen<RemoteReportsScreen>('app.iotDetailedReports', { shop })
  const ask = vi.spyOn(services.reportsServerApis, 'RecDetRep')
  screen.openReportInputModal('iotRecDetRep')
  screen.pickRange(screen.DateRange.at(-1)!.date)
  screen.getThisReport({ ...screen.reportInputParms, rec_type: 'receiving' })
  const result = await arrivedAt<RemoteReportsScreen>('app.iotRecDetRep')
  // Waits for several rows, since an empty report would pass the check for returns below without
  // proving anything.
  await vi.waitFor(() => expect(result.report?.rows.length).toBeGreaterThan(3))
  expect(ask.mock.calls).toMatchObject([[{ sale_type: 'purchases', end_date: dayjs().endOf('day').toDate() }]])
  expect(result.report?.rows.filter(({ recId }) => String(recId).startsWith('RECR'))).toEqual([])
})

it('finds a person by any field, and lists no secret of an employee', async () => {
  const { screen, services } = await openScreen<RemoteListScreen>('app.iotCustomers', { shop })
  const [{ phone_number = '', person_id }] = services.customerDataSvc.getAllCustomers()
  // Leaves out the first two characters, so a search that looked only at the beginning of a field
  // would fail.
  screen.search = phone_number.slice(2)
  await vi.waitFor(() => expect(screen.found).toMatchObject([{ person_id }]))
  expect(JSON.stringify(await services.reportsServerApis.getEmployeeApi())).not.toMatch(/password|roles/)
})

it('writes a stock with the sign that the shop has for decimals', async () => {
  const { screen, services } = await openScreen<RemoteListScreen>('app.iotItems', { shop })
  Object.assign(services.appState.mergedConfigurationsData!, { decimalPoint: { value: ',' } })
  // Has no units and hence no price, so the card must also cope with that.
  const rice = { name: 'Rice', quantity: 1.125, baseUnitId: 1, unitsInfo: {} }
  expect(screen.cardOf(rice).fields).toMatchObject({ Stock: '1,125' })
})

it('adds up the lines of a kit', async () => {
  const { screen } = await openScreen<RemoteListScreen>('app.iotItems', { shop })
  const line = (name: string, itemPrice: number) => ({ name, itemName: name, itemPrice, itemQuant: 2 })
  Object.assign(screen, { isAddItem2Kit: true, itemKitList: [line('Tea', 10), line('Salt', 2.5)] })
  const view = await mountTemplate('iotTemplates/iotList', screen)
  // Takes the first and last cell of each row. Two of 2.50 make 5.00 and two of 10 make 20.00.
  // Salt comes first though Tea was added first, so the rows are ordered by name. `\D*` passes
  // over a currency sign.
  expect(view.texts('tbody td:is(:first-child, :last-child)').join()).toMatch(/^Salt,\D*5.00,Tea,\D*20.00$/)
})

// Each row after the first changes one condition of it: the network, the type of the app or the
// missing `showIOT`. Any one of them is enough to remove the entries.
it.each([
  [{ showIOT: true, Network_type: '4g' }, 8],
  [{ showIOT: true, Network_type: 'wifi' }, 0],
  [{ showIOT: true, Network_type: 'none' }, 0],
  [{ showIOT: true, Network_type: '4g', appType: 'crm' }, 0],
  [{ Network_type: '4g' }, 0]
] as const)('with %j the menu has %i entries of the remote view', (app, count) => {
  expect(menuEntries(app).filter(({ label }) => label.startsWith('iot'))).toHaveLength(count)
})
