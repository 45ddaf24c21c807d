/*
 * Exercises the popup members of a screen through the real popup service: a test calls a member,
 * reads the open popups and presses their buttons by text. Settings steer the questions, since the
 * kit reads them anew at each call. Answers arrive through promises, so a test has to wait after a
 * press, and before a sale's popup appears, because the store link is asked first.
 */
import { reactive } from 'vue'
import { describe, expect, it, vi } from 'vitest'
import { createTestServices } from '../../../test/harness/testServices'
import type { SettingsDocument } from '../../settings/settingsDocument'
import type { CommonValidationKit } from '.'

/**
 * A timer callback runs after the promise callbacks already queued, so by then the kit has taken
 * the answer, reset `isPopupOpen` and called its handler.
 */
const untilClosed = () => new Promise(resolve => setTimeout(resolve))

function screenWithKit(settings?: SettingsDocument) {
  const services = createTestServices()
  services.appState.mergedConfigurationsData = settings
  const screen = reactive({} as CommonValidationKit)
  services.commonControllerValidationSvc.loadScopeWithCommonValidationApis(screen)
  const shown = () => services.popups.open.map(({ title, text }) => [title, text])
  // Presses a button of the popup opened first, so it needs one to be open already.
  const choose = async (button: string) => {
    services.popups.open[0].choose(button)
    await untilClosed()
  }
  return { screen, services, shown, choose }
}

describe('handleError', () => {
  // Each row holds the error, then the title and text expected. `{ status: 500 }` has neither
  // message nor data, so the object itself is left as text and, being no string, becomes "Unknown
  // message". Status 0 counts as no answer, both as a reply and inside a plain text, and changes
  // the title too.
  it.each<[unknown, string, string]>([
    ['No stock', 'Error', 'No stock'],
    [new Error('No stock'), 'Error', 'No stock'],
    [{ status: 400, data: { message: 'No stock' } }, 'Error', 'No stock'],
    [{ status: 400, data: { error: { message: 'No stock' } } }, 'Error', 'No stock'],
    [{ status: 500 }, 'Error', 'Unknown message'],
    [{ status: 0, data: undefined }, 'Offline', 'Server is not Connected'],
    ['Error While calling getSalesApi(HTTP status0)', 'Offline', 'Server is not Connected']
  ])('tells %j as "%s": "%s"', (error, title, text) => {
    const { screen, shown } = screenWithKit()
    screen.handleError(error)
    expect(shown()).toEqual([[title, text]])
  })

  it('has nothing to tell without an error', () => {
    const { screen, shown } = screenWithKit()
    for (const nothing of [undefined, null, '', 0, false]) screen.handleError(nothing)
    expect(shown()).toEqual([])
  })

  it('shows one window when several calls fail together, and a checked form its own text though the server is away', () => {
    const { screen, services, shown } = screenWithKit()
    services.appState.isTendrikServerAvailable = false
    // Both texts turn into the same title and text, and the second is dropped because such a popup
    // is already open.
    for (const call of ['getSalesApi', 'addItemApi']) screen.handleError(`Error While calling ${call}(HTTP status0)`)
    // Only the text decides whether a popup says "Offline"; the server flag set above has no part
    // in it.
    screen.showErrorPopUp('Please enter a port', 'Warning')
    expect(shown()).toEqual([
      ['Offline', 'Server is not Connected'],
      ['Warning', 'Please enter a port']
    ])
  })

  it('goes through the popup that a later kit puts in place', () => {
    const { screen, shown } = screenWithKit()
    // Replaced after the kit was installed: `handleError` looks the member up on the screen at
    // each call, so it reaches this one.
    screen.showErrorPopUp = vi.fn()
    screen.handleError('No stock')
    expect(screen.showErrorPopUp).toHaveBeenCalledWith('No stock')
    expect(shown()).toEqual([])
  })
})

describe('questions', () => {
  const runs = vi.fn()

  // The last column lists the arguments of each expected call: `confirmPopup` hands over true, the
  // other two nothing. The empty titles, and the empty text of the first row, bring out the
  // defaults.
  it.each<[string, (screen: CommonValidationKit) => void, string[], unknown[][]]>([
    ['confirmPopup', screen => screen.confirmPopup('', '', runs), ['Message', 'No Message', 'Cancel', 'Ok'], [[true]]],
    [
      'showPopUpMsg',
      screen => screen.showPopUpMsg('Remember password ?', '', runs),
      ['Password', 'Remember password ?', 'Cancel', 'Remember'],
      [[]]
    ],
    [
      'showUpdateMsgPopUp',
      screen => screen.showUpdateMsgPopUp('New version', '', runs),
      ['Update Desktop App', 'New version', 'Cancel', 'Ok'],
      [[]]
    ]
  ])('%s acts on its positive button only', async (_name, ask, texts, calls) => {
    const { screen, services, choose } = screenWithKit()
    ask(screen)
    const [{ title, text, buttons }] = services.popups.open
    expect([title, text, ...buttons.map(button => button.text)]).toEqual(texts)
    expect(screen.isPopupOpen).toBe(true)
    await choose('Cancel')
    expect(runs).not.toHaveBeenCalled()
    expect(screen.isPopupOpen).toBe(false)
    ask(screen)
    // The positive button is the last text of the row, such as "Remember".
    await choose(texts.at(-1)!)
    expect(runs.mock.calls).toEqual(calls)
    // All rows share `runs`, so calls left over would fail the next row's check that Cancel runs
    // nothing.
    runs.mockClear()
  })

  it('are not asked in easy process', () => {
    const { screen, shown } = screenWithKit({ easyProcess: { value: true } })
    const onYes = vi.fn()
    screen.confirmPopup('Sure?', '', onYes)
    screen.confirmSalePopup('Sure?', '', onYes)
    expect(shown()).toEqual([])
    // Both run at once and without an argument. The sale leaves before it asks the store link, so
    // nothing has to be awaited here.
    expect(onYes.mock.calls).toEqual([[], []])
  })
})

describe('the confirmation of a sale', () => {
  const settings = (afterSale: boolean) => ({ enableSMS: { value: true, alwaysAsk: true, afterSale } })

  it('hands over the checkout record with the choice of the SMS box', async () => {
    const { screen, services, choose } = screenWithKit(settings(true))
    // The box needs a record to write into; without one there is no box and Ok counts as a
    // refusal.
    screen.tmpInvoiceCustomerDetails = {}
    const onYes = vi.fn()
    screen.confirmSalePopup('Sure?', '', onYes)
    await vi.waitUntil(() => services.popups.open.length)
    // Left as it is, it says no: without a word the settings would decide.
    expect(screen.tmpInvoiceCustomerDetails).toEqual({ bSendSMS: false })
    // The box writes straight into the screen's record, the one `onYes` receives after Ok.
    services.popups.open[0].checkBox?.setChecked(true)
    await choose('Ok')
    expect(onYes).toHaveBeenCalledWith({ bSendSMS: true })
  })

  it('has no box unless all three settings ask for it, and counts as refused without a record', async () => {
    const { screen, services, choose } = screenWithKit(settings(false))
    const onNo = vi.fn()
    screen.confirmSalePopup('Sure?', '', vi.fn(), onNo)
    await vi.waitUntil(() => services.popups.open.length)
    expect(services.popups.open[0].checkBox).toBeUndefined()
    await choose('Ok')
    // Ok was pressed, yet no checkout record exists to hand over, so the refusal handler runs.
    expect(onNo).toHaveBeenCalled()
  })

  it('is not asked for while the store server is out of reach', async () => {
    const { screen, services, shown } = screenWithKit(settings(false))
    vi.spyOn(services.storeLink, 'isOutOfReach').mockResolvedValue(true)
    const onNo = vi.fn()
    screen.confirmSalePopup('Sure?', '', vi.fn(), onNo)
    await vi.waitUntil(() => services.popups.open.length)
    expect(shown()).toEqual([['Offline', 'Server is not Connected']])
    // The refusal handler runs before the error popup opens, so it has been called once the wait
    // above ends.
    expect(onNo).toHaveBeenCalled()
  })
})

it('moves the focus into a popup and back to the search', async () => {
  vi.useFakeTimers()
  const { screen, services } = screenWithKit()
  const steps: string[] = []
  // Both members are optional and are looked up when their timer fires, so they can be added after
  // the kit.
  Object.assign(screen, { focusOnPopUp: () => steps.push('popup'), resetFocusToSearch: () => steps.push('search') })
  screen.showErrorPopUp('No stock')
  await vi.advanceTimersByTimeAsync(200)
  services.popups.open[0].choose('Close')
  // The 200 ms until the search gets the focus back count from the answer, not from the opening.
  // At 199 ms nothing may have moved yet.
  await vi.advanceTimersByTimeAsync(199)
  expect(steps).toEqual(['popup'])
  await vi.advanceTimersByTimeAsync(1)
  expect(steps).toEqual(['popup', 'search'])
  vi.useRealTimers()
})
