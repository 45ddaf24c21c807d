/** Categories, taxes, units … Their documents come back by replication. */
import { MASTER_DATA } from '../documents/masterData'
import { fields, list, number, record, text, unread, type PromisedCalls, type Row } from '../promises'

const created = record({ id: number })

/** Its fields when it is new. Later it is sent as it is held, with its changes. */
const family = (name: string, type: keyof typeof MASTER_DATA, change = 'PUT', remove = 'DELETE'): PromisedCalls => {
  const fresh = { name: text, ...MASTER_DATA[type] }
  const held = { ...fresh, id: number, ...fields('_id _rev $index') }
  return {
    [`POST globalConfigs/create${name}`]: [fresh, created] satisfies Row,
    [`${change} globalConfigs/update${name}`]: [held, unread] satisfies Row,
    [`${remove} globalConfigs/delete${name}`]: [held, unread] satisfies Row
  }
}

export const masterData: PromisedCalls = {
  ...family('Category', 'category'),
  ...family('SubCategory', 'subCategory', 'POST', 'POST'),
  ...family('Tax', 'tax'),
  ...family('Unit', 'unit'),
  ...family('Discount', 'discount'),
  ...family('Charge', 'charge'),
  ...family('Slab', 'slab'),
  ...family('Profile', 'profile'),
  ...family('PriceProfile', 'pProfile'),

  ...family('Variant', 'variant'),
  /** The store server numbers the values, in this order. A later one is sent under "new0". */
  'POST globalConfigs/createVariant': [{ name: text, values: list(record({ name: text })) }, created],
  'DELETE globalConfigs/deleteVariant': [{ id: number }, unread]
}
