import { listBackups, writeBackup } from '../backups'
import { asText } from '../input'
import { refusedCall, type RestCalls } from '../restCalls'

interface BackupRequest {
  reason?: unknown
  backUpLocation?: unknown
}

export const backUpAndRestore: RestCalls = {
  'backUpAndRestore/takeBackUp': {
    verb: 'post',
    right: 'backUpAndRestore.takeBackUp',
    async answer({ shop }, { reason, backUpLocation }: BackupRequest) {
      const name = await writeBackup(shop, asText(reason), asText(backUpLocation))
      return { message: `Backup ${name} taken` }
    }
  },

  'backUpAndRestore/listBackUps': { verb: 'get', answer: ({ shop }) => listBackups(shop) },

  'backUpAndRestore/restoreBackUp': refusedCall('post', 'This server cannot restore a backup while it runs.'),
  'backUpAndRestore/changeDatabaseLocation': refusedCall(
    'post',
    'The folder of the databases is set where the server is started.'
  )
}
