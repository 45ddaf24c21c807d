/** Print jobs that the server pushes become events of the same name; printing/ carries them out. */
import type { Services } from '../../core/services'
import type { LinkHandlers } from './linkHandlers'

const JOBS = ['printSalesReceipt', 'printPurchaseReceipt', 'printCreditReceipt', 'printKotReceipt'] as const

declare module '../../core/appEvents' {
  interface AppEvents extends Record<(typeof JOBS)[number], object> {}
}

export function printJobs({ appEvents }: Services): LinkHandlers {
  return Object.fromEntries(JOBS.map(job => [job, (record: object) => appEvents.emit(job, record)]))
}
