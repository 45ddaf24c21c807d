/*
 * Checks the customer directory, the reading and sending of whole records, and the day lists for
 * campaigns, with a hand-driven feed in place of the store's changes. The same documents are put
 * into a local database and passed through the feed, because the directory and the lists follow
 * the feed while whole records are read from the database. Later changes go through the feed alone
 * and take effect when their batch ends. The campaign tests also set the clock, since those lists
 * depend on the present day.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { documentFeed } from '../../test/harness/documentFeed'
import { createTestServices } from '../../test/harness/testServices'
import type { Database } from '../platform/localDatabases'
import type { CustomerDocument } from './customerRecords'

const customer = (person_id: number, fields: Partial<CustomerDocument> = {}): CustomerDocument => ({
  _id: `customer_${person_id}`,
  person_id,
  first_name: `C${person_id}`,
  ...fields
})

/**
 * Sets up services whose main database already holds the given customers. The returned `bring`
 * hands over further documents and closes the batch, but does not write them to the database.
 */
async function directoryOf(...stored: CustomerDocument[]) {
  const { pouchPreChangesHelper, hand, endBatch } = documentFeed()
  const services = createTestServices({ pouchPreChangesHelper })
  const maindb: Database = services.localDatabases.open('maindb', { isWrittenHere: true })
  vi.spyOn(services.tendrikPouchSvc, 'getThisLocalPouchDB').mockReturnValue(maindb)
  await maindb.bulkDocs(stored)
  const { customerDataSvc } = services
  const bring = (...documents: CustomerDocument[]) => (documents.forEach(hand), endBatch())
  bring(...stored)
  return { services, customerDataSvc, bring }
}

describe('the directory', () => {
  it('keeps a short record of each customer in its place', async () => {
    const { customerDataSvc, bring } = await directoryOf(
      customer(1),
      customer(2, { deleted: '1' }),
      customer(3, { email: 'a@b', bOtpVerified: true, city_name: 'Hassan' })
    )
    // The array is fetched once and looked at again after each change, which shows that it is kept
    // up to date in place and not replaced.
    const all = customerDataSvc.getAllCustomers()
    const places = () => all.map(({ person_id, $index }) => [person_id, $index])
    expect(places()).toEqual([
      [1, 0],
      [3, 1]
    ])
    // The number may be given as text or as a number. The verified mark changes its name on the
    // way, and the fields that the document lacks get default values.
    expect(customerDataSvc.getCustomerById('3')).toMatchObject({
      email: 'a@b',
      otpVerified: true,
      visitors: 0,
      spreadMedium: '-'
    })
    // The city is in the stored document but not in the short record; the next test finds it in
    // the full one.
    expect(customerDataSvc.getCustomerById(3)).not.toHaveProperty('city_name')

    // A changed customer keeps their place, and a new one goes to the end.
    bring(customer(4), customer(1, { first_name: 'Anna' }))
    expect(all[0].first_name).toBe('Anna')
    // The gap closes and the positions are counted anew. When customer 1 returns below, the old
    // place is not restored: they come last.
    bring(customer(1, { deleted: '1' }))
    expect(places()).toEqual([
      [3, 0],
      [4, 1]
    ])
    expect(customerDataSvc.getCustomerById(1)).toBeUndefined()
    bring(customer(1))
    expect(places()).toEqual([
      [3, 0],
      [4, 1],
      [1, 2]
    ])
  })

  it('reads whole records on demand', async () => {
    const { customerDataSvc } = await directoryOf(
      customer(1, { quorvId: '123456', city_name: 'Hassan' }),
      customer(2, { deleted: '1' })
    )
    expect(await customerDataSvc.getFullCustomerDoc('customer_1')).toMatchObject({ city_name: 'Hassan' })
    // An unknown id does not reject; the promise gives an object with status 404.
    expect(await customerDataSvc.getFullCustomerDoc('customer_9')).toMatchObject({ status: 404 })
    expect(await customerDataSvc.getAllCustomers2()).toMatchObject([{ person_id: 1 }])
    expect(await customerDataSvc.getCustomerByQuorvNumber('123456')).toMatchObject({ person_id: 1 })
    // An empty number finds nobody, just like an unknown one.
    expect([
      await customerDataSvc.getCustomerByQuorvNumber(''),
      await customerDataSvc.getCustomerByQuorvNumber('9')
    ]).toEqual([undefined, undefined])
  })

  it('fills the gaps of a record that is sent, and leaves the rest as it is', async () => {
    const { services, customerDataSvc } = await directoryOf()
    const create = vi.spyOn(services.customersServerApis, 'createCustomerApi').mockResolvedValue({ message: 'ok' })
    await customerDataSvc.createCustomer({
      first_name: 'Anna',
      gender: '0',
      lastTS: 0,
      loyalty: 1,
      city_name: 'Hassan'
    })
    const sent = create.mock.calls[0][0]
    // A gap is a field that is missing, not one that is falsy: `lastTS` stays 0, while the missing
    // last name becomes an empty text.
    expect(sent).toMatchObject({
      first_name: 'Anna',
      last_name: '',
      person_id: '',
      gender: '0',
      loyalty: 1,
      lastTS: 0,
      city_name: 'Hassan'
    })
    // Not every missing field is filled; the email is simply left out.
    expect(sent).not.toHaveProperty('email')
  })
})

describe('the lists for campaigns', () => {
  // Only the date is faked, so the timers that asynchronous work may rely on keep running. The
  // month counts from zero: it is 14 May 2026, nine in the morning.
  beforeEach(() => void vi.useFakeTimers({ toFake: ['Date'], now: new Date(2026, 4, 14, 9) }))
  afterEach(() => void vi.useRealTimers())

  // Exactly the limit for that day, so one millisecond earlier belongs to the list and this moment
  // does not.
  const monthAgo = new Date(2026, 3, 14).getTime()
  const bornIn = (person_id: number, date: Date) => customer(person_id, { birth_date: date.toISOString() })
  const at = (time: number) => ({ lastTS: String(time) })

  // The cases lie close to the edges: the next day, the same day of another month, and a wedding
  // at 23:00, whose hour must not matter.
  it.each<[string, Partial<CustomerDocument>, string[]]>([
    ['born today', { birth_date: new Date(1990, 4, 14).toISOString() }, ['birthDayList']],
    ['born tomorrow', { birth_date: new Date(1990, 4, 15).toISOString() }, []],
    ['born a month later', { birth_date: new Date(1990, 5, 14).toISOString() }, []],
    ['married today', { anniversary: new Date(2020, 4, 14, 23).toISOString() }, ['anniversaryList']],
    ['seen more than a month ago', at(monthAgo - 1), ['bringBackCustomers']],
    ['seen just a month ago', at(monthAgo), []],
    ['never seen', { lastTS: 0 }, []],
    ['deleted', { ...at(1), deleted: '1' }, []]
  ])('have who was %s', async (_who, fields, expected) => {
    const { customerDataSvc, bring } = await directoryOf(customer(1, fields))
    const lists = customerDataSvc.getFilteredCampeignCustomersList()
    const named = () =>
      (['birthDayList', 'anniversaryList', 'bringBackCustomers'] as const).filter(name => lists[name].length)
    expect(named()).toEqual(expected)
    // The same customer comes again without the fields, and has to leave the list they were in.
    bring(customer(1))
    expect(named()).toEqual([])
  })

  it('have on 1 March who was born on 29 February, where the year has no such day', async () => {
    vi.setSystemTime(new Date(2026, 2, 1, 9))
    // In 2026 the 29th rolls over to 1 March. The customer born on the 28th had their day already
    // and must not appear.
    const { customerDataSvc } = await directoryOf(bornIn(1, new Date(1988, 1, 29)), bornIn(2, new Date(1988, 1, 28)))
    expect(customerDataSvc.getFilteredCampeignCustomersList().birthDayList).toMatchObject([{ person_id: 1 }])
  })

  it('begin anew with the day, also for two who ask at once and after a failure', async () => {
    const { services, customerDataSvc } = await directoryOf(
      bornIn(1, new Date(1990, 4, 14)),
      bornIn(2, new Date(1990, 4, 15))
    )
    const lists = await customerDataSvc.doFilterAndGetCampeignCustomersList()
    expect(lists.birthDayList).toMatchObject([{ person_id: 1 }])
    vi.setSystemTime(new Date(2026, 4, 15))
    // The first reading on the new day fails once. The date has then already been noted, so the
    // calls that follow show that a failed filling is repeated on the same day.
    vi.spyOn(services.tendrikPouchSvc.getThisLocalPouchDB('maindb')!, 'allDocs').mockRejectedValueOnce(
      new Error('busy')
    )
    await expect(customerDataSvc.doFilterAndGetCampeignCustomersList()).rejects.toThrow('busy')
    await Promise.all([
      customerDataSvc.doFilterAndGetCampeignCustomersList(),
      customerDataSvc.doFilterAndGetCampeignCustomersList()
    ])
    // `lists` was fetched the day before and still shows the new content. Customer 2 appears once
    // although two callers asked together.
    expect(lists.birthDayList).toMatchObject([{ person_id: 2 }])
  })
})
