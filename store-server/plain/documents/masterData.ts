/** The small documents that items, bills and reports refer to by number. */
import type { z } from 'zod'
import { any, fields, list, map, number, optional, record, text } from '../promises'

const numbers = list(number)

/** Type to its fields, beside the number and the name that each has. Clients send the same fields. */
export const MASTER_DATA = {
  category: { subCat: optional(numbers), ...fields('description') },
  subCategory: {},
  tax: { percent: number },
  unit: fields('description'),
  discount: { discount: number, ...fields('expiry maxunit') },
  /** By value. A value that was removed keeps its place. */
  variant: { values: map(record({ name: text, ...fields('deleted') })) },
  charge: { percent: number },
  slab: { taxName: text, rates: list(record({ min: number, max: number, percent: number })) },
  profile: {
    slab: number,
    normalTaxes: numbers,
    preparedTaxes: numbers,
    liquorTaxes: numbers,
    charges: numbers,
    ...fields('description')
  },
  pProfile: fields('description discountId refId delta deltaPercent itemCount')
}

const families = Object.entries(MASTER_DATA).map(
  ([type, shape]) => [`${type}_`, record({ id: number, name: text, deleted: any.optional(), ...shape })] as const
)

export const masterData: Record<string, z.ZodType> = {
  ...Object.fromEntries(families),
  /** By their codes in tax numbers. */
  stateCodes: record(fields('_id _rev timeStamp')).catchall(record({ state_name: text }))
}
