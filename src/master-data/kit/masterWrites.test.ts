/*
 * Checks what a user is told when a master data request is hit by a network fault. `struck` opens
 * the settings screen, lays the fault on one call, loads the kit again, runs the act and hands
 * back the screen with the texts of the open popups. The first table loses the answer, so the
 * change is in the list and the usual success message is expected. The second loses the request,
 * so the success message must stay empty.
 */
import { expect, it } from 'vitest'
import { noteFault } from '../../../test/harness/faults'
import { strikeCall, type NetworkFault } from '../../../test/harness/networkFaults'
import { openScreen, serverForTests } from '../../../test/harness/openScreen'
import type { AppSettingConfigScreen } from '../AppSettingConfigCntrlr'
import type { AppSettingServerApis } from '../AppSettingServerApis'

const shop = serverForTests({ plain: noteFault })
const STORED = /is stored: do not enter it again/

type Act = (screen: AppSettingConfigScreen) => unknown
const lastUnit = (screen: AppSettingConfigScreen) => screen.allUnits.at(-1)!

/** The kit takes its calls when it is installed, so the fault is laid first. */
async function struck(call: keyof AppSettingServerApis, fault: NetworkFault, act: Act) {
  const { screen, services } = await openScreen<AppSettingConfigScreen>('app.appSettingConfig', { shop })
  strikeCall(services.AppSettingDataSvc, call, fault)
  services.applicationCommonSettingsSvc.loadScopeWithApplicationCommonSettingsSvc(screen)
  void act(screen)
  // The act is not awaited; its end shows in `elementAddCall` becoming false. A flag still
  // undefined does not pass.
  await expect.poll(() => screen.elementAddCall, { timeout: 10_000 }).toBe(false)
  return { screen, told: services.popups.open.map(({ text }) => text) }
}

// Each row holds the struck call, the act and the expected unit message. The variant row expects
// an empty one, since its change is no unit's.
it.each<[keyof AppSettingServerApis, Act, string]>([
  ['createUnit', screen => screen.AddUnitData({ name: 'Crate' }), 'Unit successfully added'],
  [
    'updateUnit',
    screen => screen.updateUnit({ ...lastUnit(screen), description: 'Of 24' }),
    'Unit successfully updated'
  ],
  ['deleteUnit', screen => screen.DeleteUnit(lastUnit(screen)), 'Unit successfully deleted'],
  ['updateVariant', screen => screen.addNewAttribute(screen.allVariantList[0], 'Giant'), '']
])('%s whose answer is lost is found in the list, and told as done', async (call, act, message) => {
  const { screen, told } = await struck(call, 'the answer is lost', act)
  expect(told).toEqual([expect.stringMatching(STORED)])
  expect(screen.UnitStructMsg).toBe(message)
})

// Creating under the last unit's own name is the hard case: an entry of that name is already
// listed and must not pass for the new one.
it.each<[keyof AppSettingServerApis, Act]>([
  ['createUnit', screen => screen.AddUnitData({ name: lastUnit(screen).name })],
  ['updateUnit', screen => screen.updateUnit({ ...lastUnit(screen), description: 'Never sent' })],
  ['deleteUnit', screen => screen.DeleteUnit(lastUnit(screen))]
])('%s that never reached the store server is not taken for done', async (call, act) => {
  const { screen, told } = await struck(call, 'the request is lost', act)
  expect(told).toEqual([expect.stringContaining('may be stored: look')])
  expect(screen.UnitStructMsg).toBe('')
})
