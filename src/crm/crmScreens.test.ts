// @vitest-environment happy-dom
import { expect, it, vi } from 'vitest'
import { noteFault } from '../../test/harness/faults'
import { mountTemplate } from '../../test/harness/mountTemplate'
import { openScreen, serverForTests, signedInDevice } from '../../test/harness/openScreen'
import type { AutoReporterScreen } from './autoReporter'
import type { CampaignScreen } from './campaign/promoCntrlr'
import type { CrmDashboardScreen } from './crmDashboardCntrlr'
import type { Wisher } from './crmRecords'
import type { DndScreen } from './lists/allDNDCntrlr'
import type { FeedbackScreen } from './feedback/FeedbackCntrlr'
import { currentDndList } from './lists/currentDndList'
import type { SwitchListScreen } from './lists/switchLists'
import type { LoyaltyScreen } from './loyalty/loyaltyCntrlr'
import type { TemplatesScreen } from './messageTemplates/crmTemplatesCntrlr'
import type { VisitsScreen } from './visitsCntrlr'

const shop = serverForTests({ plain: noteFault })
/**
 * It carries no `data`, so failureText has no reason to add and the pop-up says just "Failed".
 */
const REFUSAL = { status: 400 }

// The difference of four is the entries with isOnlyInCrmEdition.
it.each([
  ['retail', 14],
  ['crm', 18]
] as const)('the dashboard of the %s edition has %i tiles', async (appName, count) => {
  const { services, open, arrivedAt } = await signedInDevice({ shop })
  // Has to come before the screen opens, because the tiles are filtered once, when the controller
  // runs.
  services.APPCONFIG.appName = appName
  const screen = await open<CrmDashboardScreen>('app.promo')
  expect(screen.tiles).toHaveLength(count)
  // Leaves a mode set on purpose: the tile for a plain campaign has to clear it, or the title
  // would not be "Create campaign".
  services.crmService.setBirthdayCmp(true)
  screen.changeStatePromo('app.campaign')
  expect(await arrivedAt('app.campaign')).toMatchObject({ title: 'Create campaign' })
})

it('keeps the tags, and takes no other document of the customers for a campaign', async () => {
  // Stored before the device signs in, so the document is already there when the campaign list is
  // first filled.
  await shop.server.databases.maindb.put({ _id: 'customers_other' })
  const { campaignSvc } = (await signedInDevice({ shop })).services
  expect([campaignSvc.getCustomerTags(), campaignSvc.getAllCampaigns().length]).toEqual([['Regular', 'Wholesale'], 3])
})

it('shows a switch only once it is stored', async () => {
  const { services, open, answer } = await signedInDevice({ shop })
  // Only the first call is refused; the switches in the loop below reach the test server.
  vi.spyOn(services.campaignServerApis, 'wisherApi').mockRejectedValueOnce(REFUSAL)
  const screen = await open<SwitchListScreen<Wisher>>('app.allWisher')
  await screen.changeStatus(screen.entries()[0])
  // The row still says "pending" because switchEntry posts a copy with the new status and leaves
  // the listed entry alone.
  expect([await answer('Close'), screen.entries()[0].status]).toEqual(['Error\nFailed', 'pending'])
  // Each round flips what the row shows, from "pending" to "completed" and back, so the second
  // needs the stored result of the first.
  for (const status of ['completed', 'pending']) {
    await screen.changeStatus(screen.entries()[0])
    await expect.poll(() => screen.entries()[0].status).toBe(status)
  }
})

it('names the numbers of the newest do-not-disturb list, with and without a prefix', async () => {
  const { screen, services } = await openScreen<DndScreen>('app.allDNDCustomer', { shop })
  const named = () => screen.rows.map(({ number, customer }) => `${number.length} ${customer !== ''}`)
  // The 12-character number is matched to a customer despite its prefix, and the last number
  // belongs to nobody.
  expect(named()).toEqual(['10 true', '12 true', '10 false'])
  await services.campaignServerApis.deleteDNDCustomer({ number: screen.rows[0].number })
  // The row goes only when the changed list has come back by replication, hence the poll.
  await expect.poll(named).toEqual(['12 true', '10 false'])
  // A list without lastUpdated loses to one that has it, and of two equally new lists the first
  // wins: "b", not "c".
  expect(currentDndList([{ _id: 'a' }, { _id: 'b', lastUpdated: 5 }, { _id: 'c', lastUpdated: 5 }])?._id).toBe('b')
})

it('filters visits by whole days, adds up points, and keeps a visit whose delete was refused', async () => {
  const { screen, services, answer } = await openScreen<VisitsScreen>('app.visit', { shop })
  await screen.create()
  expect(await answer('Close')).toBe('No customers selected\nPlease select the customers')
  screen.filter()
  expect(await answer('Close')).toBe('Warning\nPlease select both dates')
  // The date of one visit serves as both bounds, so only the visits of that day may remain.
  const day = new Date(screen.visits[1].date!)
  screen.days = { startDate: day, endDate: day }
  screen.filter()
  expect(screen.visits).toMatchObject([{ _id: 'visit_2' }])

  // Both share a person_id, so a choice that went by it instead of by _id would mix them up.
  const [anna, ben] = [5, 7].map(loyaltyPnts => ({ _id: `customer_${loyaltyPnts}`, person_id: 1, loyaltyPnts }))
  // The second call with Anna takes her out again: 5, then 5 + 7 = 12, then 12 - 5 = 7, with Ben
  // alone still chosen.
  for (const customer of [anna, ben, anna]) screen.addLytPnts(customer)
  expect([screen.lytPnts, [...screen.chosenIds]]).toEqual([7, [ben._id]])

  vi.spyOn(services.campaignServerApis, 'visitApi').mockRejectedValueOnce(REFUSAL)
  // The delete waits for its confirmation, so the answer has to run beside it; awaiting the delete
  // first would never end.
  await Promise.all([screen.delete(screen.visits[0]), answer('Ok')])
  expect(await answer('Close')).toBe('Error\nFailed')
  // Editing would replace the chosen customers, so it asks first, and "Cancel" must leave Ben
  // chosen.
  await Promise.all([screen.edit(screen.visits[0]), answer('Cancel')])
  expect([...screen.chosenIds]).toEqual([ben._id])
  await Promise.all([screen.edit(screen.visits[0]), answer('Ok')])
  // The refused delete must not have left its mark on the listed visit, or saving this edit would
  // send it along.
  expect(screen.visit).toEqual(expect.not.objectContaining({ deleted: '1' }))
  expect(screen.visit).toMatchObject({ _id: 'visit_2', isEdit: true })
})

it('lists a visit that is entered for an earlier day under that day alone', async () => {
  const { screen, answer } = await openScreen<VisitsScreen>('app.visit')
  const view = await mountTemplate('Promo/visits', screen)
  // The customers are read after the screen opens; until then there is no first one to toggle.
  await expect.poll(() => screen.customersListTemp).not.toEqual([])
  screen.toggleCustomer(screen.customersListTemp[0])
  await view.type('Date:', '2020-03-05')
  await Promise.all([screen.create(), answer('Close')])
  // Waits until the new visit has come back by replication, because the filter below works on what
  // is listed.
  await expect.poll(() => screen.visits).toHaveLength(4)

  // Months count from 0, so these are 4, 5 and 6 March in local time. A typed date read as
  // midnight UTC would land on the 4th in zones behind UTC, and the counts would be 1, 0, 0.
  const counts = [4, 5, 6].map(day => {
    screen.days = { startDate: new Date(2020, 2, day), endDate: new Date(2020, 2, day) }
    screen.filter()
    return screen.visits.length
  })
  expect(counts).toEqual([0, 1, 0])
})

// Each pair is a screen and one way to begin work on it. The campaign screen comes three times,
// for a typed message, a set filter, and a chosen customer followed by a step forward.
it.each([
  ['app.visit', (screen: VisitsScreen) => screen.toggleCustomer(screen.customersListTemp[0])],
  ['app.feedback-form', (screen: FeedbackScreen) => void (screen.dynamicForm.title = 'Delivery')],
  ['app.crmTemplates', (screen: TemplatesScreen) => void (screen.crmTemplates[0].newTemplate = 'Typed')],
  ['app.campaign', (screen: CampaignScreen) => void (screen.campaign.message = 'Typed')],
  ['app.campaign', (screen: CampaignScreen) => void (screen.filter.gender = '1')],
  ['app.campaign', (screen: CampaignScreen) => (screen.toggleCustomer(screen.customersList[0]), screen.next())],
  ['app.autoReporter', (screen: AutoReporterScreen) => void (screen.schedule.email = 'typed@example.com')]
] as const)('asks before Back drops what was begun in %s', async (state, begin) => {
  const { services, open, answer, arrivedAt } = await signedInDevice({ shop })
  // Gives Back a screen to return to, which the last line checks.
  await open('app.promo')
  const screen = await open<VisitsScreen & FeedbackScreen & TemplatesScreen & CampaignScreen & AutoReporterScreen>(
    state
  )
  // Waits for the customers on screens that list them. Elsewhere the length is undefined, which is
  // not 0 either, so the poll passes at once.
  await expect.poll(() => screen.customersListTemp?.length).not.toBe(0)
  begin(screen)
  services.GOBACK.softBack()
  expect(await answer('Cancel')).toContain('You will lose your changes')
  expect(services.appState.currentState).toBe(state)
  // "Cancel" kept the changes, so a second Back has to ask again before "Ok" lets go of them.
  services.GOBACK.softBack()
  await answer('Ok')
  await arrivedAt('app.promo')
})

it('refuses overlapping loyalty rules, and shows what is stored after a refusal', async () => {
  const { screen, services, answer } = await openScreen<LoyaltyScreen>('app.customersLoyality', { shop })
  screen.changeState('point')
  // The stored rule reaches up to 500, and both bounds belong to a range: 500 to 600 shares one
  // value with it and is refused, while 501 to 600 below shares none.
  for (const [min, max] of [
    [500, 600],
    [50, 100],
    [50, 600]
  ]) {
    screen.rule = { min, max, points: 1 }
    await screen.saveLoyalty()
    expect(await answer('Close')).toBe('Already Exists\nRule is already exists')
  }
  vi.spyOn(services.loyaltyServerApis, 'saveLoyaltyApi').mockRejectedValueOnce(REFUSAL)
  screen.rule = { min: 501, max: 600, points: 1 }
  await screen.saveLoyalty()
  // Still one rule: the refused one must not linger in the list as if it were stored.
  expect([await answer('Close'), screen.loyalty.pointRuleArray.length]).toEqual(['Error\nFailed', 1])

  const { startDate } = screen.loyalty
  // The rule is not typed again, so this also needs the refused save to have left it in its
  // fields. The start date must come through unchanged.
  await screen.saveLoyalty()
  await expect.poll(services.loyaltyDataSvc.getLoyalty).toMatchObject({ startDate, pointRuleArray: [{}, { min: 501 }] })
})

it('starts the loyalty programme of a shop that has none', async () => {
  // With no loyalty document stored, the screen still has to offer something to which a first rule
  // can be added.
  const { screen, services } = await openScreen<LoyaltyScreen>('app.customersLoyality', { shop: { data: 'empty' } })
  screen.changeState('point')
  screen.rule = { min: 0, max: 10, points: 1 }
  await screen.saveLoyalty()
  await expect.poll(() => services.loyaltyDataSvc.getLoyalty().pointRuleArray).toHaveLength(1)
})

it('sends a report schedule with what stands in its fields, the same on a second try', async () => {
  const { services, open } = await signedInDevice({ shop })
  vi.spyOn(services.campaignServerApis, 'autoReporterApi').mockRejectedValueOnce(REFUSAL)
  const screen = await open<AutoReporterScreen>('app.autoReporter')
  // Nothing is added to the lists first, so create has to take the fields as typed: Friday becomes
  // 5, as Sunday is 0, and 15 March becomes day 15 of the month.
  Object.assign(screen.schedule, { day: 'Friday', email: 'a@example.com', dayOfMonth: new Date(2027, 2, 15) })
  await screen.create()
  // The first try was refused. Had it left Friday in the list, this one would send [5, 5].
  await screen.create()
  const stored = { dayOfWeekArr: [5], emailArr: ['a@example.com'], dayOfMonth: 15, status: 'pending' }
  await expect.poll(() => screen.entries()[1]).toMatchObject(stored)
})
