/** Bills of materials, production plans, and stock that is lost or comes back. */
import { bomData } from '../documents/items'
import { planFields } from '../documents/production'
import { fields, flag, list, number, record, text, unread, type PromisedCalls } from '../promises'

const plan = { _id: text.nullable(), ...planFields }
const pick = record({
  item_id: number,
  stockKey: text,
  unitId: number,
  quantity: number.nullable(),
  ...fields('baseUnitId batchId item_location skuName unitsInfo')
})

export const production: PromisedCalls = {
  /** The prepared item alone: its bill is deleted. */
  'PUT receipe/saveBOM': [record(bomData).or(record({ prepared_item_id: text })), unread],
  'PUT receipe/updateProductionPlan': [plan, unread],
  /** With the status "create" the approval is taken back. */
  'PUT receipe/approveProductionPlan': [plan, unread],
  /** As the list holds it. */
  'DELETE receipe/deleteProductionPlan': [{ ...plan, ...fields('_rev $index') }, unread],
  'PUT receipe/stockEntry': [{ items: list(pick), bDecrement: flag, ...fields('_id timeStamp employee_id') }, unread]
}
