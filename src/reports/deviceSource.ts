/** Where the builders get their transactions and names on the device. */
import type { Services } from '../core/services'
import type { PersonDocument } from '../people/personDocument'
import type { OnProgress } from '../store-link/databases/readAhead'
import { databaseForFigures } from '../transactions/databaseChoice'
import type { ReportSource } from './builders/reportRun'

/** For whoever waits for a report. */
export interface RunWatch {
  onProgress?: OnProgress
  /** Ends the run after the page in hand. */
  signal?: AbortSignal
}

export function deviceSource(services: Services, { onProgress, signal }: RunWatch = {}): ReportSource {
  const { AppSettingDataSvc, appState, customerDataSvc, employeeDataSvc, recQuerySvc, salesQuerySvc } = services
  return {
    // A plain copy: it is read for each sale, and a change in the middle of a run must not mix two roundings.
    settings: services.utilsSvc.clone(appState.mergedConfigurationsData ?? {}),
    async *pages(parameters, { kind, withoutLines, bCreditPayment, needsCustomers }) {
      if (needsCustomers) await services.pouchPreChangesHelper.untilListsAreWhole(signal)
      const reading = { withoutLines, bCreditPayment, onProgress }
      const pages =
        kind === 'sale'
          ? salesQuerySvc.getSalesPages(parameters, reading)
          : recQuerySvc.getReceivingsPages(parameters, reading)
      for await (const page of pages) {
        signal?.throwIfAborted()
        yield page
      }
    },
    customer: customerDataSvc.getCustomerById,
    employee: employeeDataSvc.getEmployeeByName,
    taxNames: AppSettingDataSvc.getAllTaxes().map(({ name }) => name),
    async creditBalance(documentId) {
      const maindb = await databaseForFigures(services)
      const person = await maindb?.get<PersonDocument>(documentId).catch(() => undefined)
      return Number(person?.credit_balance) || 0
    }
  }
}
