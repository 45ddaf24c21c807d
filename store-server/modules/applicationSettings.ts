import { refuse } from '../refusal'
import { refusedCall, type RestCalls } from '../restCalls'
import { SETTINGS_ID, type SettingsDocument } from '../settings/defaultSettings'
import { mergeSettings } from '../settings/mergeSettings'

export const applicationSettings: RestCalls = {
  'applicationSettings/getApplicationSettings': { verb: 'get', answer: ({ settings }) => settings },

  'applicationSettings/updateApplicationSettings': {
    verb: 'put',
    right: 'applicationSettings.update',
    async answer({ settings, coredb }, sent: Partial<SettingsDocument>) {
      if (sent._id !== SETTINGS_ID) refuse('These are no settings of this shop.')
      const base = sent._rev && (await coredb.revision<SettingsDocument>(SETTINGS_ID, sent._rev))
      if (!base) return refuse('The settings have changed in the meantime. Please open them again.', 409)
      coredb.put(mergeSettings(settings, base, sent as SettingsDocument))
      return { message: 'Settings saved' }
    }
  },

  'applicationSettings/appLogo': refusedCall('post', 'This server keeps no logo files.'),
  'applicationSettings/updateReceiptSequence': refusedCall('post', 'This server never restarts its receipt numbers.')
}
