/*
 * Tests the form of a person and the trade history together on one screen object, without a
 * template. Both are installed on a fresh object before each test, while the services, and with
 * them the open popups, are shared by the whole file. A test that raises a question therefore has
 * to answer it. Documents, dues and the list of states are supplied here, so the expected values
 * follow from the data below.
 */
import { reactive } from 'vue'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { createTestServices } from '../../test/harness/testServices'
import type { TransDoc } from '../transactions/documents/transDoc'
import type { CommonValidationKit } from '../common/screenKit'
import { installPersonForm, STATE, type PersonForm, type PersonRecord } from './personForm'
import { installTradeHistory, totalsOf, type TradeHistoryKit } from './tradeHistory'

const services = createTestServices()
// Only the codes 29 and 33 belong to a state here, which is why a GSTIN that begins with 77 is
// refused.
vi.spyOn(services.tendrikPouchSvc, 'getStateListObj').mockReturnValue({
  29: { state_name: 'Karnataka' },
  33: { state_name: 'Tamil Nadu' }
})

const others = [
  { person_id: 1, phone_number: '9800000001' },
  { person_id: 2, phone_number: '9800000002' }
]
/**
 * Has no answer of its own: each test queues one for every question that it asks.
 */
const documents = vi.fn<() => Promise<TransDoc[]>>()

let screen: CommonValidationKit & PersonForm & TradeHistoryKit
beforeEach(() => {
  screen = reactive({} as typeof screen)
  services.commonControllerValidationSvc.loadScopeWithCommonValidationApis(screen)
  installPersonForm(screen, services, { type: 'Supplier', ownGroups: { Tags: 'Some/tags' }, others: () => others })
  installTradeHistory(screen, { documents, dues: async () => new Map([[7, 10]]) })
})

const open = (person: PersonRecord, mode: (typeof STATE)[keyof typeof STATE] = STATE.VIEW) =>
  screen.openForm(person, mode)
const openGroups = () => screen.groups.filter(({ show }) => show).map(({ name }) => name)
/**
 * Takes the first open popup, so the question must already have been asked.
 */
const answer = (button: string) => services.popups.open[0].choose(button)

describe('the form of a person', () => {
  it('returns to reading at once when nothing was changed, and asks before it forgets edits', async () => {
    open({ person_id: 1, first_name: 'Anna', birth_date: '1990-05-14T18:30:00.000Z' })
    expect([screen.formTitle, screen.isDisabled]).toEqual(['Details of Anna', true])
    await screen.showEditScreen(true)
    expect([screen.formTitle, screen.isDisabled]).toEqual(['Editing Anna', false])
    // Neither counts as an edit: an absent field became empty, and a date stored as text became a
    // Date of the same moment. If they did, a question would open and the next line would wait for
    // ever.
    Object.assign(screen.ElementStruct!, { city_name: '', birth_date: new Date('1990-05-14T18:30:00Z') })
    await screen.showEditScreen(false)
    expect([screen.formTitle, screen.isDisabled]).toEqual(['Detail of Anna', true])

    await screen.showEditScreen(true)
    screen.ElementStruct!.city_name = 'Mysuru'
    // Not awaited yet, since it ends only with the answer. The question is already open when the
    // call returns, because nothing is awaited before it.
    const kept = screen.showEditScreen(false)
    answer('Cancel')
    await kept
    expect([screen.ElementStruct!.city_name, screen.currentState]).toEqual(['Mysuru', STATE.EDIT])
    const dropped = screen.showEditScreen(false)
    answer('Ok')
    await dropped
    // "Ok" puts back a copy of the record as it was opened, which had no city at all.
    expect([screen.ElementStruct!.city_name, screen.currentState]).toEqual([undefined, STATE.VIEW])
  })

  it('has one section open, the first one after each change of mode', async () => {
    open({ first_name: 'Anna' })
    expect(openGroups()).toEqual(['Basic Details'])
    // The five common sections take positions 0 to 4, so the supplier's own one is at 5.
    screen.toggleGroup(screen.groups[5])
    expect(openGroups()).toEqual(['Tags'])
    await screen.showEditScreen(true)
    // Toggling the section that is open closes it and opens no other.
    screen.toggleGroup(screen.groups[0])
    expect(openGroups()).toEqual([])
  })

  it.each([
    ['', STATE.CREATE, ''],
    ['9800000002', STATE.CREATE, 'This phone number already exists, Enter different number.'],
    ['9800000001', STATE.EDIT, ''],
    ['9800000002', STATE.EDIT, 'This phone number already exists, Enter different number.'],
    ['980000000', STATE.EDIT, '']
  ])('of the phone number "%s" in mode %s it says "%s"', (phone_number, mode, message) => {
    // When editing, the form holds person 1, whose own number 9800000001 is no duplicate. A new
    // person has no id yet, so any match is somebody else's.
    open({ person_id: mode === STATE.EDIT ? 1 : '' }, mode)
    // Set after the opening, which clears the message and, for a new person, already runs a check.
    screen.ElementStruct!.phone_number = phone_number
    screen.checkPhoneNumber()
    expect(screen.numberExistMessage).toBe(message)
  })

  it.each([
    ['29ABCDE1234F1Z5', 'ABCDE1234F', true, ''],
    ['33ABCDE1234F1Z5', 'ABCDE1234F', false, ''],
    ['29ABCDE1234F1Z', 'ABCDE1234F', true, 'GSTIN should be exactly 15 letters'],
    ['29ABC', 'ABC', true, 'GSTIN should be exactly 15 letters'],
    ['2', '', false, 'GSTIN should be exactly 15 letters'],
    [
      '77ABCDE1234F1Z5',
      'ABCDE1234F',
      false,
      'Invalid GSTIN : GSTIN should start with state code. for eg, state code of Karnataka is 29'
    ],
    ['', '', false, '']
  ])(
    'of the GSTIN "%s" it takes the PAN "%s", and knows whether it belongs to the state',
    (gstin_number, pan, isOfState, problem) => {
      open({ gstin_number })
      screen.fillPanNumber()
      // The PAN is cut from positions 2 to 11, whatever the length: "29ABC" gives "ABC", and "2"
      // gives nothing.
      expect(screen.ElementStruct!.pan_number).toBe(pan)
      // Only the first two digits decide, so the 14 letters of "29ABCDE1234F1Z" still belong to
      // Karnataka although the GSTIN itself is faulty. A single digit belongs to no state.
      expect(screen.validateStateByGSTINStateCode(gstin_number, 'Karnataka')).toBe(isOfState)
      expect(screen.problemOfGstin(gstin_number)).toBe(problem)
    }
  )
})

describe('the history of a person', () => {
  // The record says 40 is pending, but the dues given at installation say 10 for bill 7, and these
  // win.
  const sale = {
    sale_id: 7,
    sales_info: { sale_time: 1, total: 100, pending_amount: 40, comment: 'late' },
    sale_items: [{}, {}, {}]
  } as unknown as TransDoc
  // Returns come with plain `id`, `info` and `items`, and their total of 30 counts as -30.
  const saleReturn = { id: 3, info: { time: 2, total: 30 }, items: [{}] } as unknown as TransDoc
  const purchase = {
    receiving_id: 8,
    receivings_info: { receiving_time: 3, total: 5, pending_amount: 5 },
    receiving_items: []
  } as unknown as TransDoc

  it('takes a return off what was traded, and off what its bill has due', async () => {
    open({ person_id: 1 })
    screen.getDefaultDate()
    documents.mockResolvedValueOnce([sale, saleReturn, purchase])
    await screen.getSalesData('all')
    expect(screen.history!.map(({ id, time, total, due }) => [id, time, total, due])).toEqual([
      [7, 1, 100, 10],
      [3, 2, -30, undefined],
      [8, 3, 5, 0]
    ])
    // Lines are 3 + 1 + 0, and the total is 100 - 30 + 5. The purchase has no entry among the
    // dues, so it adds 0 despite its pending 5.
    expect(totalsOf(screen.history!)).toEqual({ count: 3, lines: 4, total: 75, due: 10 })
  })

  it('shows the latest question’s answer, never another person’s, and tells of a failure', async () => {
    open({ person_id: 1 })
    screen.getDefaultDate()
    // Replaced as soon as the promise below is created, which lets the test hold back the first
    // answer until the second has arrived.
    let answerFirst = (_documents: TransDoc[]) => {}
    documents.mockReturnValueOnce(new Promise(resolve => (answerFirst = resolve))).mockResolvedValueOnce([sale])
    const first = screen.getSalesData('all')
    await screen.getSalesData('sales')
    // The late answer to the older question must not replace the sale that is already shown.
    answerFirst([saleReturn])
    await first
    expect(screen.history).toMatchObject([{ id: 7 }])

    documents.mockRejectedValueOnce('Please check input From/To/Type')
    const failed = screen.getSalesData('all')
    // The old list goes as soon as a new question is asked; undefined means still waiting, and an
    // empty list follows the failure.
    expect(screen.history).toBeUndefined()
    await failed
    expect(screen.history).toEqual([])
    expect(services.popups.open[0].text).toBe('Please check input From/To/Type')
    answer('Close')
  })
})
