import { z } from 'zod'
import { listBackups, roomOfBackups, writeBackup } from '../backups'
import * as field from '../fields'
import { replaceData } from '../replaceData'
import { refusedCall, restCall, type RestCalls } from '../restCalls'
import { paidForUnfinishedSales } from '../sales/unfinishedSales'

export const backUpAndRestore: RestCalls = {
  'backUpAndRestore/takeBackUp': restCall({
    verb: 'post',
    right: 'backUpAndRestore.takeBackUp',
    onlyReads: true,
    input: z.object({ reason: field.optionalText, backUpLocation: field.optionalText }),
    async answer({ shop }, { reason, backUpLocation }) {
      const name = await writeBackup(shop, reason, backUpLocation)
      return { message: `Backup ${name} taken. ${await roomOfBackups(shop)}` }
    }
  }),

  'backUpAndRestore/listBackUps': restCall({
    verb: 'get',
    right: ['backUpAndRestore.takeBackUp', 'applicationSettings.view'],
    onlyReads: true,
    answer: ({ shop }) => listBackups(shop)
  }),

  /** Asked before the shop's data is replaced or deleted. */
  'backUpAndRestore/unfinishedSales': restCall({
    verb: 'get',
    right: 'backUpAndRestore.reset',
    onlyReads: true,
    answer: async context => ({ paid: await paidForUnfinishedSales(context) })
  }),

  'backUpAndRestore/restoreBackUp': restCall({
    verb: 'post',
    right: 'backUpAndRestore.reset',
    input: z.object({ restoreLocation: field.filledText('Choose a backup.') }),
    async answer(context, { restoreLocation }) {
      const before = await replaceData(context, restoreLocation)
      return { message: `Restored to ${restoreLocation}, passwords too. What the shop held until now is in ${before}.` }
    }
  }),

  'backUpAndRestore/changeDatabaseLocation': refusedCall(
    'post',
    'The folder of the databases is set where the server is started.'
  )
}
