import { refusedCall, type RestCalls } from '../restCalls'

export const config: RestCalls = {
  'config/BackupDBRestApi': refusedCall('get', 'The backup folder is set in the backup settings.')
}
