import { fields, list, number, optional, record, text } from '../promises'

/** What is made, and what it is made of. */
const made = { item_id: text, quantity: number, unitId: number, baseUnitId: number }
const pick = record({
  stockKey: text,
  unitId: number,
  quantity: number,
  ...fields('batchId unitsInfo bPPTaxInclusive purchaseTaxes')
})

export const planFields = {
  bomList: list(record(made)),
  ingredientList: optional(list(record({ ...made, batchList: list(pick) })).nullable()),
  ...fields('name ppTimeStamp createdTs createdBy status total'),
  // Nobody has settled how the last change is spelled.
  ...fields('lastUpdatedTs updatedBy lastUpdatedTS lastUpdatedBy')
}

export const productionPlan = record({ ...planFields, ...fields('deleted') })
