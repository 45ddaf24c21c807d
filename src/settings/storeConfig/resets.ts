/** Deleting all data: the shop's, or only what this device holds of it. */
import type { Services } from '../../core/services'
import type { CommonValidationKit } from '../../common/screenKit'
import { writeOnce } from '../../common/writeOnce'
import type { SettingsWindows } from './windows'

export interface ResetKit {
  /** Empties the shop, after more than one warning. */
  resetDatabase(): Promise<void>
  /** Deletes the history of sales. */
  resetSales(): Promise<void>
  /** The device copies everything anew from the store server. */
  clearLocalStorage(): Promise<void>
}

const WARNINGS = 5
const LOSS = 'You will loose the data permanently. There is no way to recover. Are you Sure?'

export function installResets(screen: ResetKit & SettingsWindows & CommonValidationKit, services: Services): void {
  const { appEvents, dbManagersAndTimeMachineApis, loadingOverlay, loggerSvc, loginServerApis, tendrikPouchSvc } =
    services

  async function isWarned(): Promise<boolean> {
    const question = LOSS + (await dbManagersAndTimeMachineApis.lostPayments())
    for (let count = WARNINGS; count > 0; count--) {
      if (await screen.confirmLoss(question, `Warning ${count}`)) continue
      loggerSvc.info(`User Clicked Cancel. Pending Count = ${count}`)
      return false
    }
    return true
  }

  async function deleteBy(deletion: () => Promise<unknown>): Promise<void> {
    if (!(await screen.confirmLoss('Please Restart The Application After DB-RESET!!', 'Message'))) return
    await loadingOverlay.during('Droping Dbs...', deletion)
    if (!(await screen.confirmStep('Please Restart The Application NOW!!!', 'Message'))) return
    screen.closeAllModals()
    loginServerApis.go2HomeScreen()
  }

  const reset = (send: () => Promise<unknown>) => writeOnce(services, { what: 'The reset', send })

  async function clearDevice(): Promise<void> {
    await tendrikPouchSvc.clearLocalPouchDBStorage()
    appEvents.emit('appLogOut')
  }

  screen.resetDatabase = () =>
    screen.runAlone(async () => {
      if (await isWarned()) await deleteBy(() => reset(() => dbManagersAndTimeMachineApis.resetDataBaseApi()))
    })
  screen.resetSales = () =>
    screen.runAlone(async () => {
      if (!(await screen.confirmLoss(LOSS, 'Warning'))) return
      await reset(() => services.settingsDataSvc.resetSales())
      screen.showAlertPopup('', 'sales histroy deleted')
    })
  screen.clearLocalStorage = () => screen.runAlone(() => deleteBy(clearDevice))
}
