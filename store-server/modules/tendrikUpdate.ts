import packageDescription from '../../package.json' with { type: 'json' }
import { refusedCall, restCall, type RestCalls } from '../restCalls'

export const tendrikUpdate: RestCalls = {
  'tendrikUpdate/isUpdateAvailable': restCall({
    verb: 'get',
    noRight: 'It is asked after every login.',
    answer: () => ({ available: false, myself: 'RUZivedaDu', currentServerVersion: packageDescription.version })
  }),

  'tendrikUpdate/installUpdate': refusedCall('get', 'There is no update to install.')
}
