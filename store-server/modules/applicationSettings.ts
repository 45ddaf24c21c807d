import { CHANGED_MEANWHILE, refuse } from '../refusal'
import { refusedCall, restCall, type RestCalls } from '../restCalls'
import { SETTINGS_ID, type SettingsDocument } from '../settings/defaultSettings'
import { withLocationName } from '../settings/followOwner'
import { mergeSettings } from '../settings/mergeSettings'
import { settingsInput } from '../settings/settingsInput'

export const applicationSettings: RestCalls = {
  'applicationSettings/getApplicationSettings': restCall({
    verb: 'get',
    noRight: 'Every screen works by the settings.',
    answer: ({ settings }) => settings
  }),

  'applicationSettings/updateApplicationSettings': restCall({
    verb: 'put',
    right: 'applicationSettings.update',
    input: settingsInput,
    async answer({ settings, coredb }, sent) {
      const base = sent._rev && (await coredb.revision<SettingsDocument>(SETTINGS_ID, sent._rev))
      if (!base) return refuse('The settings have changed in the meantime. Please open them again.', CHANGED_MEANWHILE)
      coredb.put(withLocationName(mergeSettings(settings, base, sent)))
      return { message: 'Settings saved' }
    }
  }),

  'applicationSettings/appLogo': refusedCall('post', 'This server keeps no logo files.'),
  'applicationSettings/updateReceiptSequence': refusedCall('post', 'This server never restarts its receipt numbers.')
}
