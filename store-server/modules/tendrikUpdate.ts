import packageDescription from '../../package.json' with { type: 'json' }
import { refusedCall, type RestCalls } from '../restCalls'

export const tendrikUpdate: RestCalls = {
  'tendrikUpdate/isUpdateAvailable': {
    verb: 'get',
    answer: () => ({ available: false, myself: 'RUZivedaDu', currentServerVersion: packageDescription.version })
  },

  'tendrikUpdate/installUpdate': refusedCall('get', 'There is no update to install.')
}
