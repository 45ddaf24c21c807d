/*
 * Checks how the settings service reconciles replication, saves and edits made in place on
 * `appState`. Except in the last block, which runs on the harness's signed-in device, a test opens
 * a shop with `openShop`, whose fakes stand for the change feed and the store server. It then
 * edits and saves as a screen would, and looks at what `appState` shows or what the server was
 * sent. The steps share one service, so their order within a test matters.
 */
import { describe, expect, it, vi } from 'vitest'
import { signedInDevice } from '../../test/harness/openScreen'
import { createTestServices } from '../../test/harness/testServices'
import { NO_ANSWER } from '../common/restClient'
import type { ChangeListener, PouchPreChangesHelper } from '../store-link/databases/pouchPreChangesHelper'
import type { SettingsDocument } from './settingsDocument'
import type { SettingsServerApis } from './settingsServerApis'

/**
 * Generation 1: the service compares the number before the dash. Counter2 has its own
 * `linesPerPage`, so it sees 50 where the shop shares 25.
 */
const SHARED: SettingsDocument = {
  _id: 'tendrikApplicationSettings_',
  _rev: '1-a',
  currencySymbol: { value: 'Rs ' },
  linesPerPage: { value: 25 },
  terminals: { Counter2: { linesPerPage: { value: 50 } } }
}

/**
 * Building the settings service registers the listener, so `deliver` works only afterwards. The
 * first delivery puts a clone of `SHARED` on `appState`, so edits in place leave the constant
 * alone.
 */
function openShop(terminalAppName?: string) {
  let listener: ChangeListener | undefined
  const updateApplicationSettingsApi = vi.fn(async (_document: SettingsDocument) => ({}))
  const services = createTestServices({
    pouchPreChangesHelper: {
      listenToCoreDBChanges: (_type: string, given: ChangeListener) => (listener = given)
    } as unknown as PouchPreChangesHelper,
    settingsServerApis: {
      updateApplicationSettingsApi,
      // After a failed read the service goes on with the document it knows, so tests need no
      // stored copy.
      getApplicationSettingsApi: () => Promise.reject('no answer')
    } as unknown as SettingsServerApis
  })
  // The service reads the name at each showing, so it must be set before the first delivery builds
  // the merged document.
  services.APPCONFIG.terminalAppName = terminalAppName
  const { appEvents, appState, settingsDataSvc, settingsServerApis, storeLink } = services
  const deliver = (document: SettingsDocument) =>
    listener!.handle({ id: document._id!, doc: document as never, isRemoved: false })
  deliver(SHARED)
  return {
    appEvents,
    appState,
    settingsDataSvc,
    settingsServerApis,
    storeLink,
    deliver,
    reset: () => listener!.reset(),
    saved: () => updateApplicationSettingsApi.mock.calls[0][0]
  }
}

describe('the settings as screens see them', () => {
  it('are one object while the terminal has no name, so that an edit shows in both', () => {
    const { appState } = openShop()
    appState.mergedConfigurationsData!.currencySymbol!.value = '€'
    expect(appState.ConfigurationsData!.currencySymbol!.value).toBe('€')
  })

  it('take whole sections from the named terminal', () => {
    const { appState } = openShop('Counter2')
    expect(appState.mergedConfigurationsData!.linesPerPage!.value).toBe(50)
    expect(appState.ConfigurationsData!.linesPerPage!.value).toBe(25)
  })

  // With reads failing, the sent document counts as delivered: it still has generation 1, and an
  // equal generation is accepted.
  it('hold what was saved as soon as the server has taken it', async () => {
    const { appState, settingsDataSvc } = openShop()
    await settingsDataSvc.updateSettings({ ...SHARED, currencySymbol: { value: '€' } })
    expect(appState).toMatchObject({ currency_sym: '€', mergedConfigurationsData: { currencySymbol: { value: '€' } } })
  })

  // Each read gives generation 1, which is not newer than the document just saved, so the second
  // save builds on '€' and not on 'Rs '.
  it('stay what was saved when the server still gives those before it', async () => {
    const { appState, settingsDataSvc, settingsServerApis } = openShop()
    vi.spyOn(settingsServerApis, 'getApplicationSettingsApi').mockResolvedValue(SHARED)
    await settingsDataSvc.updateSettings({ ...appState.ConfigurationsData, currencySymbol: { value: '€' } })
    await settingsDataSvc.updateSettings({ ...appState.ConfigurationsData, linesPerPage: { value: 75 } })
    expect(settingsServerApis.updateApplicationSettingsApi).toHaveBeenLastCalledWith(
      expect.objectContaining({ currencySymbol: { value: '€' }, linesPerPage: { value: 75 } })
    )
  })

  it('are those of replication where it was faster than the answer to a save', async () => {
    const { appState, deliver, settingsDataSvc } = openShop()
    const saving = settingsDataSvc.updateSettings({ ...SHARED, currencySymbol: { value: '€' } })
    // Generation 3 arrives during the save, so it is kept but shown only when the save ends; a
    // document of generation 1 cannot replace it.
    deliver({ ...SHARED, _rev: '3-c', currencySymbol: { value: '€' }, linesPerPage: { value: 75 } })
    await saving
    expect(appState.ConfigurationsData).toMatchObject({ _rev: '3-c', linesPerPage: { value: 75 } })
  })

  it('come back as stored when a change is refused', async () => {
    const { appState, settingsDataSvc, settingsServerApis } = openShop()
    vi.spyOn(settingsServerApis, 'updateApplicationSettingsApi').mockRejectedValueOnce('refused')
    // The edit reaches only the clone on show; the delivered document still has 'Rs ' and is shown
    // again after the refusal.
    appState.ConfigurationsData!.currencySymbol!.value = '€'
    await expect(settingsDataSvc.updateSettings(appState.ConfigurationsData!)).rejects.toBe('refused')
    expect(appState.ConfigurationsData!.currencySymbol!.value).toBe('Rs ')
  })

  it('keep a form’s change when another one is made in place before its answer', async () => {
    const { appState, settingsDataSvc, settingsServerApis } = openShop()
    const form = { ...SHARED, currencySymbol: { value: '€' } }
    // Given `opened`, the service leaves the screens' document alone, still with 'Rs '. The second
    // save must therefore carry only its difference, 25 to 75, or it would undo the '€'.
    const saving = settingsDataSvc.updateSettings(form, SHARED)
    appState.ConfigurationsData!.linesPerPage!.value = 75
    await Promise.all([saving, settingsDataSvc.updateSettings(appState.ConfigurationsData!)])
    expect(settingsServerApis.updateApplicationSettingsApi).toHaveBeenLastCalledWith(
      expect.objectContaining({ currencySymbol: { value: '€' }, linesPerPage: { value: 75 } })
    )
  })

  it('keep both of two quick changes, though a named terminal sees the second in a document of its own', async () => {
    const { appState, settingsDataSvc, settingsServerApis } = openShop('Counter2')
    appState.ConfigurationsData!.currencySymbol = { value: '€' }
    const saving = settingsDataSvc.updateSettings(appState.ConfigurationsData!)
    // The first save has replaced both documents on show, so this one already holds '€'. It must
    // be read from `appState` again: an older reference would not be recognised as the merged
    // document.
    appState.mergedConfigurationsData!.linesPerPage = { value: 75 }
    await Promise.all([saving, settingsDataSvc.updateSettings(appState.mergedConfigurationsData!)])
    expect(settingsServerApis.updateApplicationSettingsApi).toHaveBeenLastCalledWith(
      expect.objectContaining({
        currencySymbol: { value: '€' },
        terminals: { Counter2: { linesPerPage: { value: 75 } } }
      })
    )
  })

  it('are asked for by no save while the store server is out of reach, since each dead call takes its time', async () => {
    const { appState, settingsDataSvc, settingsServerApis, storeLink } = openShop()
    const read = vi.spyOn(settingsServerApis, 'getApplicationSettingsApi')
    vi.spyOn(storeLink, 'isOutOfReach').mockResolvedValue(true)
    appState.isTendrikServerAvailable = false
    await expect(settingsDataSvc.updateSettings(SHARED)).rejects.toBe(NO_ANSWER)
    expect(read).not.toHaveBeenCalled()
  })

  it('of the last shop are gone when somebody signs in to another one', () => {
    const { appEvents, appState, reset } = openShop()
    // The login clears the screens only when nothing is delivered, so the reset has to come first.
    reset()
    appEvents.emit('employeeLogginSuccess')
    expect(appState.mergedConfigurationsData).toBeUndefined()
  })
})

it('keeps a terminal’s own sections out of the shared ones when it saves what it sees', async () => {
  const { appState, settingsDataSvc, saved } = openShop('Counter2')
  const merged = appState.mergedConfigurationsData!
  // Counter2 has this section of its own, so 100 goes there and the shared 25 stays; the currency,
  // which it lacks, goes to the shared sections.
  merged.linesPerPage!.value = 100
  merged.currencySymbol!.value = '€'
  await settingsDataSvc.updateSettings(merged)
  expect(saved()).toMatchObject({
    linesPerPage: { value: 25 },
    currencySymbol: { value: '€' },
    terminals: { Counter2: { linesPerPage: { value: 100 } } }
  })
})

it.each([
  ['after the first save is answered', true],
  ['while the first save is under way', false]
])('keeps a setting that is switched back %s', async (_when, waits) => {
  const { appState, settingsDataSvc, settingsServerApis } = (await signedInDevice()).services
  function switchTo(value: boolean) {
    appState.ConfigurationsData!.easyProcess = { ...appState.ConfigurationsData!.easyProcess, value }
    return settingsDataSvc.updateSettings(appState.ConfigurationsData!)
  }
  const first = switchTo(true)
  if (waits) await first
  // The second save is compared with what the first put on show, so true to false is a change.
  // Compared with settings from before the first save, it could look like none and be lost.
  await Promise.all([first, switchTo(false)])
  expect((await settingsServerApis.getApplicationSettingsApi()).easyProcess?.value).toBe(false)
  expect(appState.ConfigurationsData?.easyProcess?.value).toBe(false)
})
