import { z } from 'zod'
import { listBackups, writeBackup } from '../backups'
import * as field from '../fields'
import { refusedCall, restCall, type RestCalls } from '../restCalls'

export const backUpAndRestore: RestCalls = {
  'backUpAndRestore/takeBackUp': restCall({
    verb: 'post',
    right: 'backUpAndRestore.takeBackUp',
    input: z.object({ reason: field.optionalText, backUpLocation: field.optionalText }),
    async answer({ shop }, { reason, backUpLocation }) {
      return { message: `Backup ${await writeBackup(shop, reason, backUpLocation)} taken` }
    }
  }),

  'backUpAndRestore/listBackUps': restCall({
    verb: 'get',
    right: ['backUpAndRestore.takeBackUp', 'applicationSettings.view'],
    answer: ({ shop }) => listBackups(shop)
  }),

  'backUpAndRestore/restoreBackUp': refusedCall('post', 'This server cannot restore a backup while it runs.'),
  'backUpAndRestore/changeDatabaseLocation': refusedCall(
    'post',
    'The folder of the databases is set where the server is started.'
  )
}
