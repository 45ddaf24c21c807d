import { reactive } from 'vue'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { noteFault } from '../../test/harness/faults'
import { strikeCall } from '../../test/harness/networkFaults'
import { serverForTests, signedInDevice } from '../../test/harness/openScreen'
import type { StoredDocument } from '../../store-server/documents'
import { SETTINGS_ID } from '../../store-server/settings/defaultSettings'
import { NO_ANSWER, type HttpReply } from '../common/restClient'
import type { Services } from '../core/services'
import { StoreconfigCntrlr, type StoreConfigScreen } from './StoreconfigCntrlr'
import type { SettingsDocument } from './settingsDocument'

const shop = serverForTests({ data: {}, plain: noteFault })
let services: Services
let screen: StoreConfigScreen

beforeEach(async () => {
  services = (await signedInDevice({ shop })).services
  screen = openScreen()
})

function openScreen(device = services): StoreConfigScreen {
  const opened = reactive({} as StoreConfigScreen)
  StoreconfigCntrlr(opened, device)
  return opened
}

const stored = () => shop.server.databases.coredb.get<SettingsDocument>(SETTINGS_ID)
const save = () => screen.updateApplicationSettings(screen.newConfigData)
const openWindows = () => services.modalViews.modals.filter(({ isShown }) => isShown).map(({ template }) => template)
const lastPopup = () => services.popups.open.at(-1)

/** Answers the popups as they come and gives their titles. */
async function answer(...buttons: string[]): Promise<string[]> {
  const titles: string[] = []
  for (const button of buttons) {
    await expect.poll(lastPopup).toBeDefined()
    titles.push(lastPopup()!.title!)
    lastPopup()!.choose(button)
    await Promise.resolve()
  }
  return titles
}

describe('a settings form', () => {
  it('applies on this device as soon as the server has stored it, and closes', async () => {
    screen.localeConfModal()
    screen.newConfigData.currencySymbol.value = '$ '
    await save()
    expect(openWindows()).toEqual([])
    expect(screen.configSaveResultMsg).toBe('"Successfully Updated Application Settings"')
    expect(services.displayFilters.money(5)).toBe('$ 5.00')
    expect(await stored()).toMatchObject({ currencySymbol: { value: '$ ' } })
  })

  it('gives receipts the return policy that the owner has typed', async () => {
    screen.generalConfModal()
    screen.newConfigData.returnPolicy.policyMessage = 'Never'
    await save()
    expect(await stored()).toMatchObject({ invoiceSettings: { returnPolicy: 'Never' } })
  })

  it('saves only what was changed in it, over what another device has saved meanwhile', async () => {
    const other = (await signedInDevice({ shop })).services
    screen.generalConfModal()
    screen.newConfigData.ownersInfo.website = 'mine'

    const theirs = openScreen(other)
    theirs.generalConfModal()
    Object.assign(theirs.newConfigData, { returnPolicy: { policyMessage: 'Theirs' }, linesPerPage: { value: 75 } })
    await theirs.updateApplicationSettings(theirs.newConfigData)

    await save()
    expect(await stored()).toMatchObject({
      ownersInfo: { website: 'mine' },
      linesPerPage: { value: 75 },
      returnPolicy: { policyMessage: 'Theirs' },
      invoiceSettings: { returnPolicy: 'Theirs' }
    })
  })

  it('leaves no trace when it is closed unsaved, nor in what is saved next', async () => {
    screen.generalConfModal()
    screen.newConfigData.ownersInfo.company = 'Typed'
    screen.closegeneralConfModal()
    expect(services.appState.ConfigurationsData!.ownersInfo!.company).not.toBe('Typed')

    screen.localeConfModal()
    await save()
    expect((await stored()).ownersInfo!.company).not.toBe('Typed')
  })

  it('stays open with what was typed when the GSTIN is wrong, and nothing is sent', async () => {
    const before = await stored()
    screen.generalConfModal()
    screen.newConfigData.ownersInfo.gstin = '29ABCDE1234F1Z'
    await save()
    expect(lastPopup()).toMatchObject({ title: 'Error', text: 'GSTIN should be exactly 15 letters' })
    expect(openWindows()).toEqual(['Settings/generalSettings'])
    expect(await stored()).toEqual(before)
  })

  it('gives the shop the state of its GSTIN, by which purchases are taxed', async () => {
    screen.generalConfModal()
    screen.newConfigData.ownersInfo.gstin = '27PQRST6789K1Z2'
    await save()
    expect(await stored()).toMatchObject({ ownersInfo: { state: 'Maharashtra' } })
  })

  it('is saved without a round-off method, which rounds nothing then', async () => {
    screen.generalConfModal()
    screen.newConfigData.numberFormat.roundOffMethod = undefined
    await save()
    expect(openWindows()).toEqual([])
    expect((await stored()).numberFormat!.roundOffMethod).toBe('none')
  })

  it('stays open when the server refuses it', async () => {
    screen.generalConfModal()
    screen.newConfigData._id = 'tendrikApplicationSettings_other'
    await save()
    expect(lastPopup()!.text).toBe('These are no settings of this shop.')
    expect(openWindows()).toEqual(['Settings/generalSettings'])
  })
})

it.each([
  ['retail', true, '', 'general locale adminProfile reset stock receipt barcode backUp smsStats'],
  ['retail', false, '', 'general locale adminProfile receipt smsStats'],
  ['restaurant', true, '', 'general locale adminProfile reset stock receipt smsStats'],
  ['crm', true, 'app.promo', 'general adminProfile smsStats']
] as const)('offers in the app type %s with marketing %s, opened from "%s": %s', (appType, bMarketing, from, keys) => {
  services.appState.appType = appType
  services.APPCONFIG.bMarketing = bMarketing
  services.screenRouter.visit.value = { id: 1, state: 'app.storeConfig', parameters: { from }, direction: 'root' }
  expect(
    openScreen()
      .menus.map(({ key }) => key)
      .join(' ')
  ).toBe(keys)
})

it('adds up the granted SMS', async () => {
  await expect.poll(() => screen.smsOffer).toMatchObject({ totalTransQuota: 1000, totalPromoQuota: 500 })
})

it('takes a backup into the typed folder, lists it, and says when the folder is refused', async () => {
  screen.openBackupSettingModal()
  screen.newConfigData.backUpLocation.windows = 'C:/daily'
  await screen.takeBackUp()
  await screen.listBackUps(true)
  expect(screen.backUpList).toHaveLength(1)
  expect(screen.backupResult).toBe('Backup taken')

  screen.newConfigData.backUpLocation.windows = '../..'
  await screen.takeBackUp()
  expect(lastPopup()!.title).toBe('Error')
})

it('tells how far the store server is with a backup', async () => {
  const { loadingOverlay, settingsServerApis, tendrikSocktServr } = services
  let answer = (_reply: HttpReply) => {}
  vi.spyOn(settingsServerApis, 'takeBackUpApi').mockReturnValue(new Promise(resolve => (answer = resolve)))
  screen.openBackupSettingModal()
  const backup = screen.takeBackUp()
  expect(loadingOverlay.text).toBe('Taking a backup...')
  // Not every store server tells it.
  tendrikSocktServr.socketServer!.listeners('backupProgress').forEach(hear => hear('Writing the backup: 43 %'))
  expect(loadingOverlay.text).toBe('Writing the backup: 43 %')
  answer({ data: {} } as HttpReply)
  await backup
  expect(loadingOverlay.text).toBe('')
})

describe('on a bad network', () => {
  it.each([
    ['the answer is lost', 'Kept', undefined],
    ['the request is lost', 'Dropped', 'The store server did not answer. The change is not stored: please try again.']
  ] as const)('a form tells what the store server holds when %s', async (fault, website, told) => {
    strikeCall(services.settingsServerApis, 'updateApplicationSettingsApi', fault)
    screen.generalConfModal()
    screen.newConfigData.ownersInfo.website = website
    await save()
    expect(lastPopup()?.text).toBe(told)
    expect(openWindows()).toEqual(told ? ['Settings/generalSettings'] : [])
    expect(services.appState.ConfigurationsData!.ownersInfo!.website === website).toBe(!told)
  })

  it('a form says that it may be stored when the store server stays away', async () => {
    strikeCall(services.settingsServerApis, 'updateApplicationSettingsApi', 'the request is lost')
    vi.spyOn(services.settingsServerApis, 'getApplicationSettingsApi').mockRejectedValue(NO_ANSWER)
    screen.generalConfModal()
    services.appState.isTendrikServerAvailable = false
    await save()
    expect(lastPopup()!.text).toContain('The change may be stored')
  })

  it.each([
    ['the answer is lost', '-casual taken'],
    ['the request is lost', 'The backup is not stored']
  ] as const)('a backup is looked for in the list when %s', async (fault, told) => {
    strikeCall(services.settingsServerApis, 'takeBackUpApi', fault)
    screen.openBackupSettingModal()
    await screen.takeBackUp()
    expect(lastPopup()?.text ?? screen.backupResult).toContain(told)
  })
})

it('asks for the history of sales to be deleted only after a yes', async () => {
  const resetSales = vi.spyOn(services.settingsDataSvc, 'resetSales')
  await Promise.all([screen.resetSales(), answer('Cancel')])
  expect(resetSales).not.toHaveBeenCalled()
  await Promise.all([screen.resetSales(), answer('Ok')])
  // The stand-in refuses it.
  expect(lastPopup()!.text).toBe('This server does not delete all sales at once.')
})

it('adds an empty row to the taxes of the open form only', () => {
  screen.generalConfModal()
  screen.addNewTax()
  expect(screen.newConfigData.tax.taxes).toEqual({ VAT: 0, '': 0 })
  expect(services.appState.ConfigurationsData!.tax!.taxes).toEqual({ VAT: 0 })
})

describe('a factory reset', () => {
  const hasChanges = async () => (await stored()).returnPolicy!.policyMessage === 'Changed'

  beforeEach(async () => {
    // With it, other questions are not asked at all.
    screen.generalConfModal()
    Object.assign(screen.newConfigData, { returnPolicy: { policyMessage: 'Changed' }, easyProcess: { value: true } })
    await save()
  })

  it('names the money that would go with it, where the store server tells of it', async () => {
    const { server, services } = await signedInDevice({ shop: { data: {} } })
    const payments = [{ payment_type: 'Cash', payment_amount: 400 }]
    await server.databases.maindb.put({ _id: 'suspendedSale_1', sale: { payments } } as StoredDocument)
    expect(await services.dbManagersAndTimeMachineApis.lostPayments()).toMatch(/have paid .*400\.00/)
  })

  it('ends at the first "Cancel", also in Easy Mode', async () => {
    const reset = screen.resetDatabase()
    await expect.poll(lastPopup).toMatchObject({ isGrave: true })
    expect(await answer('Ok', 'Ok', 'Cancel')).toEqual(['Warning 5', 'Warning 4', 'Warning 3'])
    await reset
    expect(services.popups.open).toEqual([])
    expect(await hasChanges()).toBe(true)
  })

  it('empties the shop after six answers and leads home', async () => {
    const reset = screen.resetDatabase()
    const titles = await answer('Ok', 'Ok', 'Ok', 'Ok', 'Ok', 'Ok', 'Ok')
    await reset
    expect(titles.slice(-2)).toEqual(['Message', 'Message'])
    expect(await hasChanges()).toBe(false)
    expect(services.navHandler.getCurrentState()).toBe('app.permitted_modules')
  })
})
