/**
 * @unused The numbers by which people know transactions: "INV15", "POSR4". The reports make these numbers in
 * `reports/builders/detailedRows.ts`.
 */
import type { Services } from '../core/services'

type Id = number | string

export interface ReportCommon {
  /** `num` is the number within its run of invoices. Returns have no `sale_id`. */
  getSaleId(sale: { num?: number; sale_id?: Id; id?: Id }, prefix?: string, returnPrefix?: string): string
  getPurchaseId(purchase: { receiving_id?: Id; id?: Id }, prefix?: string, returnPrefix?: string): string
  /** Both know sale returns, by the number or by its prefix alone. */
  checkIfReturnTrans(displayId: string): boolean
  checkIfReturnPrefix(prefix: string): boolean
}

/** Of returns in shops that never set one. */
const DEFAULT_RETURN_PREFIX = 'POSR'

export function reportCommon({ appState }: Services): ReportCommon {
  function returnPrefixes(): string[] {
    const runs = appState.mergedConfigurationsData?.invoiceCheckpointValue ?? []
    return [DEFAULT_RETURN_PREFIX, ...runs.flatMap(({ sReturnPrefix }) => sReturnPrefix || [])]
  }

  return {
    getSaleId: ({ num, sale_id, id = '' }, prefix = '', returnPrefix = '') =>
      sale_id ? `${prefix}${num || sale_id}` : `${returnPrefix}${id}`,
    getPurchaseId: ({ receiving_id, id = '' }, prefix = '', returnPrefix = '') =>
      receiving_id ? `${prefix}${receiving_id}` : `${returnPrefix}${id}`,
    checkIfReturnTrans: displayId => returnPrefixes().some(prefix => displayId.includes(prefix)),
    checkIfReturnPrefix: prefix => returnPrefixes().includes(prefix)
  }
}
