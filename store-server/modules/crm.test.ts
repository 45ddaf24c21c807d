import { expect, it } from 'vitest'
import { openTestShop } from '../../test/harness/testClient'

const shop = openTestShop({ data: 'demo' })

const stored = (id: unknown, database: 'maindb' | 'licencedb' = 'maindb') =>
  shop.server.databases[database].get<Record<string, unknown>>(String(id)).catch(() => undefined)

const MAILING = { message: 'Hello', customers: [{ _id: 'customer_1' }] }
const CAMPAIGN = { ...MAILING, eventDateTime: '2030-01-02T03:04:05.000Z' }
const SCHEDULE = { ...MAILING, dayOfWeekArr: [1], timeOfDayArr: ['1969-12-31T20:00:00.000Z'] }

it.each([
  ['post', 'crm/create', { ...CAMPAIGN, message: ' ' }, /message is empty/],
  ['post', 'crm/create', { ...CAMPAIGN, customers: [] }, /at least one customer/],
  ['post', 'crm/create', { ...CAMPAIGN, eventDateTime: 'soon' }, /no date/],
  ['put', 'crm/update', { ...CAMPAIGN, _id: 'cmp_99' }, /not there/],
  ['put', 'crm/update', { ...CAMPAIGN, _id: 'cmp_1' }, /sent already/],
  ['delete', 'crm/delete', { _id: 'cmp_2' }, /sent already/],
  ['post', 'crm/visit', { ...MAILING, _id: 'cmp_3', deleted: '1' }, /not there/],
  ['post', 'crm/crmTemplate', { name: '', templates: [{ message: 'Hello' }] }, /needs a name/],
  ['post', 'crm/crmTemplate', { _id: 'ct_99', name: 'Gone', templates: [] }, /not there/],
  ['post', 'crm/createSchedule', { ...SCHEDULE, startDate: '2030-02-02', endDate: '2030-02-01' }, /before the start/],
  ['post', 'loyalty/save', { pointRuleArray: [{ min: 5, max: 4, points: 1 }] }, /ends before/],
  ['post', 'crm/deleteDNDCustomer', { number: '1' }, /not on the list/]
] as const)('refuses %s %s with %j', async (verb, key, input, reason) => {
  expect((await shop.call(verb, key, input)).body.message).toMatch(reason)
})

it('stores the time of a campaign in ms, and fails it when it is due and nobody can be reached', async () => {
  const time = Date.parse(CAMPAIGN.eventDateTime)
  const { _id } = (await shop.call('post', 'crm/create', { ...CAMPAIGN, $index: 3 })).body
  await shop.server.sendDueCampaigns(time - 1)
  expect(await stored(_id)).toMatchObject({ status: 'pending', eventDateTime: time })
  expect(await stored(_id)).not.toHaveProperty('$index')
  await shop.server.sendDueCampaigns(time)
  expect([(await stored(_id))?.status, (await stored('cmp_3'))?.status]).toEqual(['failed', 'completed'])
})

it('keeps a message as a waiting template, beside the approved one', async () => {
  const templateType = await stored('ct_3')
  await shop.call('post', 'crm/create', { ...CAMPAIGN, isTemplate: true, templateType })
  await shop.call('post', 'crm/create', { ...CAMPAIGN, isTemplate: true, templateTypeName: 'Sale' })
  expect(await stored('ct_3')).toEqual(templateType)
  expect(await stored('ct_6', 'licencedb')).toMatchObject({ name: 'Sale' })

  await shop.server.approveTemplates()
  expect(await stored('ct_3')).toMatchObject({ iPendingCount: 0, templates: [{}, { message: 'Hello' }] })
  expect(await stored('ct_3', 'licencedb')).toBeUndefined()
})

it('takes a schedule that ends on the day on which it begins', async () => {
  const days = { startDate: '2030-02-01T15:00:00.000Z', endDate: '2030-02-01T00:00:00.000Z' }
  expect((await shop.call('post', 'crm/createSchedule', { ...SCHEDULE, ...days })).status).toBe(200)
})

it('a deleted template stays deleted when a change of it was waiting', async () => {
  const template = await stored('ct_2')
  await shop.call('post', 'crm/crmTemplate', { ...template, templates: [{ message: 'Changed' }] })
  await shop.call('post', 'crm/crmTemplate', { ...template, _deleted: true })
  await shop.server.approveTemplates()
  expect(await stored('ct_2')).toBeUndefined()
})
