/*
 * Builds the plan records that are sent to the store server and tells whether a choice still
 * matches a stored plan. A new plan starts with null fields around its list, a stored one is cut
 * down to the fields the server takes, and the comparison looks only at items, units and
 * quantities.
 */
import type { PlanDocument, PlanEntry, SentPlan } from '../../catalogue/productionDocuments'

export const initPpObj = (bomList: PlanEntry[]): SentPlan => ({
  _id: null,
  name: null,
  bomList,
  ingredientList: null,
  ppTimeStamp: null,
  createdTs: null,
  createdBy: null,
  lastUpdatedTs: null,
  updatedBy: null,
  status: null,
  total: 0
})

/** Only these fields go back to the store server. */
export function reopenedPlan(stored: PlanDocument): SentPlan {
  const { _id, ppTimeStamp, createdTs, createdBy, lastUpdatedTS, lastUpdatedBy } = stored
  const { status, name, ingredientList, bomList, total } = stored
  return {
    _id,
    ppTimeStamp,
    createdTs,
    createdBy,
    lastUpdatedTS,
    lastUpdatedBy,
    status,
    name,
    ingredientList,
    bomList,
    total
  }
}

/** The same items in the same units and quantities, in whatever order. */
export const isEqual = (stored: readonly PlanEntry[], chosen: readonly PlanEntry[]): boolean =>
  stored.length === chosen.length &&
  stored.every(({ item_id, unitId, quantity }) => {
    // Relies on one entry per item. A stored quantity of 2 against a chosen 3 gives false, as does
    // an item that is missing.
    const match = chosen.find(entry => entry.item_id === item_id)
    return match?.unitId === unitId && match.quantity === quantity
  })
