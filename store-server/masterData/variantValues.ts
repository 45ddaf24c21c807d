import type { VariantDocument } from '../documents'

type Values = VariantDocument['values']

/** Clients give a value that they add this key; the server numbers it. */
const NEW_VALUE = 'new0'

/** A new attribute sends its values as a list; they are stored under their numbers from 1 on. */
export function listedValues(sent: unknown): Values {
  const values = Array.isArray(sent) ? (sent as Values[string][]) : []
  return Object.fromEntries(values.map(({ name }, index) => [index + 1, { name }]))
}

/** Values never leave an attribute: batches name them by number. */
export function changedValues(stored: unknown, sent: unknown): Values {
  const { [NEW_VALUE]: added, ...changed } = sent as Values
  const values = { ...(stored as Values), ...changed }
  return added ? { ...values, [Object.keys(values).length + 1]: added } : values
}
