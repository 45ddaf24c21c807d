/** The calls about a stored purchase. Screens below purchasing need them too; its REST client spreads this table. */
import { call } from '../common/restClient'
import type { PrintedPurchase } from '../printing/printRecords'

export const storedPurchaseCalls = {
  /** `purchaseId` is the id of the document, "receiving_12". */
  rePrintPurchase: call<{ purchaseId: string }, PrintedPurchase>('GET', 'receivings/printPurchase'),
  /** An object with `error` is a refusal too. */
  rejectPurchaseByIdApi: call<object, string | { error: unknown }>('PUT', 'receivings/rejectPurchase')
}
