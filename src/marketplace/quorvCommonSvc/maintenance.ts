/** The marketplace's copy of the shop's data: made anew, or brought up to date. */
import type { Services } from '../../core/services'
import { withoutMailboxPasswords } from '../../settings/withoutMailboxPasswords'

export interface Maintenance {
  /** @unused Both tell the user, and give whether the work has begun. */
  hardReset(): Promise<boolean>
  update(): Promise<boolean>
  /** @unused */
  isInMaintenance(): boolean
}

export function maintenance(services: Services): Maintenance {
  const { appState } = services
  let bMaintenance = false

  // Handles its own failure, which is why `run` need not wait for it. The new time is put into the
  // shared settings object before saving, so it stays in memory even if saving fails.
  async function saveTime(): Promise<void> {
    const settings = appState.mergedConfigurationsData ?? {}
    settings.customerApp = { ...settings.customerApp, lastUpdatedTime: Date.now() }
    try {
      await services.settingsDataSvc.updateSettings(settings)
    } catch (error) {
      services.quorvCommonSvc.showErrorPopup(error, 'Updating Last Time Failed')
    }
  }

  // Turns every outcome of the call into a popup and a boolean, so a failed call doesn't reject.
  // The time is saved only after the marketplace has accepted the request.
  async function run(endPoint: string, param: object, texts: { begun: string; failed: string }): Promise<boolean> {
    // Fetched at the call, because `quorvCommonSvc` is itself put together from this object and
    // doesn't exist yet when `maintenance` runs.
    const { callEndPoint, showErrorPopup, showSuccessPopup } = services.quorvCommonSvc
    bMaintenance = true
    try {
      await callEndPoint(endPoint, param, { isQuiet: true })
      showSuccessPopup(texts.begun)
      void saveTime()
      return true
    } catch {
      showErrorPopup(texts.failed)
      return false
    } finally {
      // The flag covers the request alone, not the work that goes on in the background afterwards.
      bMaintenance = false
    }
  }

  return {
    hardReset: () =>
      run('hardResetData', { applicationSettings: withoutMailboxPasswords(appState.mergedConfigurationsData) }, RESET),
    update: () => run('updateData', {}, UPDATE),
    isInMaintenance: () => bMaintenance
  }
}

const RESET = {
  begun: 'Data Reset started in Background for Quorvane Market',
  failed: 'Failed to Do Reset for Quorvane Market'
}
const UPDATE = {
  begun: 'Data Update started in Background for Quorvane Market',
  failed: 'Failed to Update Your Data for Quorvane Market'
}
