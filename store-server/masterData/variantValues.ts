import type { VariantDocument } from '../documents'

type Values = VariantDocument['values']

/** Clients give a value that they add this key; the server numbers it. */
const NEW_VALUE = 'new0'

/** The values of a new attribute are stored under their numbers from 1 on. */
export function listedValues(values: Values[string][]): Values {
  return Object.fromEntries(values.map((value, index) => [index + 1, value]))
}

/** Values never leave an attribute: batches name them by number. */
export function changedValues(stored: Values, { [NEW_VALUE]: added, ...changed }: Values): Values {
  const values = { ...stored, ...changed }
  return added ? { ...values, [Object.keys(values).length + 1]: added } : values
}
