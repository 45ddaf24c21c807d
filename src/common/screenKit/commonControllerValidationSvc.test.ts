/*
 * Checks the members that the validation kit puts on a screen, and the functions that the service
 * offers itself. The services are created once, while each test gets an empty reactive screen and
 * utilities object, both filled by `loadScopeWithCommonValidationApis`. Popups, modal views,
 * settings and the search text therefore outlive a test, and tests that open something close it
 * again. Time is faked throughout, so dates and passing messages depend on no real clock.
 */
import { reactive } from 'vue'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { createTestServices } from '../../../test/harness/testServices'
import type { CommonUtils, CommonValidationKit } from '.'

const services = createTestServices()
const { commonControllerValidationSvc: kit, loggerSvc, modalViews, popups } = services
let screen: CommonValidationKit
let commonUtils: CommonUtils

beforeEach(() => {
  // Needed for `setSystemTime` and `advanceTimersByTime`. `afterEach` gives the real timers back.
  vi.useFakeTimers()
  screen = reactive({} as CommonValidationKit)
  commonUtils = {} as CommonUtils
  kit.loadScopeWithCommonValidationApis(screen, commonUtils)
})
afterEach(() => {
  vi.useRealTimers()
  vi.restoreAllMocks()
})

describe('unit factors', () => {
  // Each unit holds `factor` of its `refUnitId`. Besides sound chains there are a unit with a
  // missing reference, two that refer to each other, and ids given as numbers.
  const unitsInfo = {
    piece: { factor: 1, refUnitId: 'piece' },
    box: { factor: 12, refUnitId: 'piece' },
    carton: { factor: 10, refUnitId: 'box' },
    pair: { factor: 2, refUnitId: 'pair' },
    lost: { factor: 5, refUnitId: 'missing' },
    a: { factor: 2, refUnitId: 'b' },
    b: { factor: 3, refUnitId: 'a' },
    3: { factor: 4, refUnitId: 4 },
    4: { factor: 1, refUnitId: 4 }
  }

  // A carton is 10 boxes of 12 pieces, hence 120. A box never leads to a pair, so it gives 1 and
  // not 12. With "lost" the chain breaks off after its own factor, which stands. The circle of "a"
  // and "b" has to end, with 1. The number 4 and the text "4" are the same unit.
  it.each<[string | number, string | number, number]>([
    ['box', 'piece', 12],
    ['carton', 'piece', 120],
    ['pair', 'pair', 2],
    ['box', 'pair', 1],
    [3, '4', 4],
    ['lost', 'piece', 5],
    ['missing', 'piece', 1],
    ['a', 'piece', 1]
  ])('one %s holds so many %s: %d', (source, base, factor) => {
    // Keeps the errors that broken chains may report out of the test's output.
    vi.spyOn(loggerSvc, 'error').mockImplementation(() => {})
    expect(kit.getFactor(source, base, unitsInfo)).toBe(factor)
  })

  it('between two units of one base', () => {
    // Both are counted in pieces: 120 for the carton by 12 for the box gives 10.
    expect(kit.getFactorAB('carton', 'box', 'piece', unitsInfo)).toBe(10)
  })
})

it.each<[unknown, object, number | string]>([
  [0.00005, { qtyDecimalDigits: 2, showQuantityInExpont: true }, '5.0e-5'],
  [-0.002, { qtyDecimalDigits: 2, showQuantityInExpont: true }, '-2.0e-3'],
  [0.00005, { qtyDecimalDigits: 2 }, 0],
  [0.00005, { qtyDecimalDigits: 0, showQuantityInExpont: true }, 0],
  [1.23456, { qtyDecimalDigits: 3, showQuantityInExpont: true }, 1.235],
  [7, { qtyDecimalDigits: 3 }, 7],
  [undefined, {}, 0]
])('shows the quantity %s with %j as %s', (quantity, numberFormat, text) => {
  vi.spyOn(loggerSvc, 'error').mockImplementation(() => {})
  // The kit is already installed at this point, so it must read the settings anew at each call.
  services.appState.mergedConfigurationsData = { numberFormat }
  expect(screen.showInExponential(quantity)).toBe(text)
})

describe('dates', () => {
  it('begin with the last month, clamped to its length', () => {
    // Months count from 0, so this is 31 March. February 2026 has no 31st and the start becomes
    // the 28th, at the same time of day. The 400 ms are dropped from both ends.
    vi.setSystemTime(new Date(2026, 2, 31, 10, 20, 30, 400))
    screen.getDefaultDate()
    expect(screen.tempDate).toEqual({
      startDate: new Date(2026, 1, 28, 10, 20, 30),
      endDate: new Date(2026, 2, 31, 10, 20, 30),
      isCorrect: true
    })
  })

  // The start must lie strictly before the end: equal dates are refused. A refusal gives
  // `undefined`, not `false`, together with a popup.
  it.each([
    [undefined, new Date(), 'Please enter valid date'],
    [new Date(5), new Date(5), 'Start date should be less than End Date'],
    [new Date(4), new Date(5), undefined]
  ])('from %s to %s: %s', (start, end, title) => {
    expect(screen.validateDate(start, end)).toBe(title ? undefined : true)
    expect(popups.open.at(-1)?.title).toBe(title)
    // The popups are shared, and the last row expects none to be open.
    popups.open.at(-1)?.choose('Ok')
  })

  it('of a person come as texts', () => {
    const person = { birth_date: '1990-02-03', anniversary: '' }
    expect(screen.dateConvertion(person)).toBe(person)
    // The text becomes midnight in local time, whereas `new Date('1990-02-03')` would read it as
    // UTC. The person is changed in place, and an empty date stays an empty text.
    expect(person).toEqual({ birth_date: new Date(1990, 1, 3), anniversary: '' })
  })
})

describe('persons', () => {
  const persons = [{ person_id: 1, phone_number: '555', account_number: 'X1' }]
  const taken = 'This phone number already exists, Enter different number.'

  // The number belongs to person 1, so it is taken for person 2 but not for its owner.
  it.each([
    ['555', 2, taken],
    ['555', 1, ''],
    ['556', 2, '']
  ])('phone number %s of person %i: "%s"', (phoneNumber, personId, message) => {
    screen.checkIfNumberExists(phoneNumber, personId, persons)
    expect(screen.numberExistMessage).toBe(message)
  })

  it('get the last accepted value back when a field grows too long', () => {
    screen.CustomerStruct = { phone_number: '123456789012345' }
    // This call accepts the 15 digits and remembers them. The 16th makes the next call put them
    // back.
    screen.restrictPhoneNO(screen.CustomerStruct.phone_number)
    screen.CustomerStruct.phone_number = '1234567890123456'
    screen.restrictPhoneNO(screen.CustomerStruct.phone_number)
    expect(screen.CustomerStruct.phone_number).toBe('123456789012345')

    const bank = { pin: 0 }
    // The accepted value is 0, so it must come back although it is falsy. 1234 has one digit too
    // many.
    screen.restrictNumberLength('pin', bank, 3)
    bank.pin = 1234
    screen.restrictNumberLength('pin', bank, 3)
    expect(bank.pin).toBe(0)
  })
})

it('finds the shared search text empty on each new screen', () => {
  // Both screens hold the same `searchText` object. Installing the kit on the second one empties
  // it for the first as well.
  screen.searchText.searchObj.searchField = 'cola'
  const next = {} as CommonValidationKit
  kit.loadScopeWithCommonValidationApis(next)
  expect(next.searchText).toBe(screen.searchText)
  expect(next.searchText.searchObj.searchField).toBe('')
})

it('opens modal views over the screen, which can tell whether one is on show', async () => {
  const modal = await commonUtils.createModalInstance('Sales/note', '', screen)
  expect(modalViews.modals).toEqual([modal])
  expect([screen.bModalOpen(modal), screen.bModalIsNotOpen(modal), screen.bModalIsNotOpen()]).toEqual([
    true,
    false,
    true
  ])
  // `bMultipleModalsOpen` gives false for an empty list and while a listed view is open. It gives
  // true once that view is removed, as the end of this test shows. Gaps in the list are allowed.
  expect([screen.bMultipleModalsOpen([]), screen.bMultipleModalsOpen([undefined, modal])]).toEqual([false, false])
  // Given an existing view as the last argument, the call returns that same view.
  expect(await commonUtils.createModalInstance('Sales/note', '', screen, modal)).toBe(modal)
  kit.removeModal(modal)
  expect(modalViews.modals).toEqual([])
  expect(screen.bMultipleModalsOpen([undefined, modal])).toBe(true)
})

it('shows messages for a while', () => {
  const form = screen as CommonValidationKit & { chargeExistMessage?: string }
  // The text goes into the named member of the screen that these utilities were installed with,
  // here for 5000 ms.
  commonUtils.showFlashMessage('Name is taken', 5000, 'chargeExistMessage')
  const flash = screen.showFlashMessage('Saved', true)
  vi.advanceTimersByTime(3000)
  // After 3 seconds the screen's own message has gone, by a flag in the object that was handed
  // out, while the named one has 2 seconds left.
  expect([form.chargeExistMessage, flash]).toEqual(['Name is taken', { isMsgShown: false, msg: 'Saved' }])
  vi.advanceTimersByTime(2000)
  expect(form.chargeExistMessage).toBe('')
})
