/** The shop's settings, and what concerns its data as a whole. */
import { z } from 'zod'
import { settings } from '../documents/settings'
import {
  any,
  fields,
  flag,
  list,
  nothing,
  number,
  optional,
  record,
  text,
  unread,
  type PromisedCalls
} from '../promises'

/**
 * Makes one optional number of each name: 'customers suppliers employees items' gives four keys.
 * The pattern takes runs of non-blank characters, so the names may stand on several lines. In a
 * blank text it finds nothing, and match then returns null, on which map would throw while the
 * module loads; pass at least one name.
 */
const counts = (names: string) =>
  Object.fromEntries(names.match(/\S+/g)!.map(name => [name, optional(number)] as const))
/**
 * Accepts false alone. It is not optional, so the key has to be sent even though it has just one
 * possible value.
 */
const never = z.literal(false)

/**
 * Reading and updating the settings share one schema, so a change to it affects both what is
 * served and what may be sent back.
 */
export const applicationSettings: PromisedCalls = {
  'GET applicationSettings/getApplicationSettings': [nothing, settings],
  /** The whole document, with the revision that it was made from. */
  'PUT applicationSettings/updateApplicationSettings': [settings, unread],
  'POST applicationSettings/appLogo': [any, unread],
  'POST applicationSettings/updateReceiptSequence': [nothing, unread],

  'GET config/BackupDBRestApi': [nothing, unread],
  'POST backUpAndRestore/takeBackUp': [{ reason: text, backUpLocation: text }, unread],
  'GET backUpAndRestore/listBackUps': [nothing, list(text)],
  'POST backUpAndRestore/restoreBackUp': [{ reason: text, restoreLocation: text }, unread],
  'POST backUpAndRestore/changeDatabaseLocation': [{ path: text }, unread],

  'GET tendrikUpdate/isUpdateAvailable': [
    { serverId: text },
    record({
      available: flag,
      myself: text,
      currentServerVersion: any,
      thisUpdateDetails: optional(record(fields('version')))
    })
  ],
  'GET tendrikUpdate/installUpdate': [nothing, unread],

  'POST demoApp/resetTendrikDbs': [{ restart: z.literal(true) }, unread],
  'POST demoApp/runDataCreator': [{ ...counts('customers suppliers employees items'), debug: never }, unread],
  'POST demoApp/runTaxnsMaker': [{ ...counts('sales receivings salesDuration receiveDuration'), debug: never }, unread],
  'POST demoApp/runTimeMachine': [
    {
      clientType: text,
      appType: text,
      debug: never,
      isApplyRandomness: never,
      ...counts(
        `iCustomers iSuppliers iEmployees iItems years months weeks days customersAday suppliersAday employeesAday
        itemsAday salesTxnADay receiveTxnADay salesDuration receiveDuration`
      )
    },
    unread
  ]
}
