import type { Services } from '../../core/services'
import type { ReceiveData } from '../serverPurchase'

const LOCAL = { bLocalTax: true }

/** A purchase is local unless the states of both sides are known and differ. A GSTIN tells the supplier's state before the address does. */
export async function taxDecision(
  { supplier_id }: Pick<ReceiveData, 'supplier_id'>,
  { appState, gstUtils, supplierDataSvc }: Services
): Promise<{ bLocalTax: boolean; state_name?: string }> {
  const ownState = appState.mergedConfigurationsData?.ownersInfo?.state
  if (!supplier_id || !ownState) return LOCAL
  const { gstin_number, state_name } = await supplierDataSvc.getFullSupplierDoc(`supplier_${supplier_id}`)
  if (!gstin_number && !state_name) return LOCAL
  const owner = gstin_number ? gstUtils.validateGSTIN(gstin_number) : { state: state_name }
  const state = typeof owner === 'string' ? '' : owner.state
  return state === ownState ? LOCAL : { bLocalTax: false, state_name: state }
}
