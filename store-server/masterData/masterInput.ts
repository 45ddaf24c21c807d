import { z } from 'zod'
import type { MasterDocuments } from '../documents'
import * as field from '../fields'

const NO_NAME = 'The name is missing.'
const name = field.filledText(NO_NAME)
/** Bills list these by name. */
const nameOnBills = field.filledKey(NO_NAME)
const description = field.orBlank(field.text)
const ids = field.orElse(z.array(field.id), [])

const RATE_PERCENT = 'Every rate of a slab needs a percent from 0 to 100.'
const NO_RATES = 'A slab needs at least one rate.'

const slabRate = z.object({
  min: field.orElse(field.money, 0),
  max: field.money,
  percent: field.number(0, 100, RATE_PERCENT)
})

/** What is stored of each family. Clients send more: the place in their list, the item counts that they keep. */
export const MASTER_INPUT = {
  category: z.object({ name, description, subCat: field.optional(z.array(field.id)) }),
  subCategory: z.object({ name }),
  tax: z.object({ name: nameOnBills, percent: field.percent }),
  unit: z.object({ name, description }),
  discount: z.object({
    name,
    discount: field.percent,
    expiry: field.optional(field.dateText),
    maxunit: field.optional(field.quantity)
  }),
  charge: z.object({ name: nameOnBills, percent: field.percent }),
  slab: z.object({ name, taxName: field.optionalText, rates: z.array(slabRate, NO_RATES).min(1, NO_RATES) }),
  profile: z.object({
    name,
    description,
    slab: field.orElse(field.id, 0),
    normalTaxes: ids,
    preparedTaxes: ids,
    liquorTaxes: ids,
    charges: ids
  }),
  pProfile: z.object({
    name,
    description,
    discountId: field.optional(field.id),
    refId: field.optional(field.id),
    delta: field.optional(field.signedMoney),
    deltaPercent: field.optional(field.number(-100, 10_000))
  }),
  /** A new attribute sends its values as a list. */
  variant: z.object({ name, values: field.orElse(z.array(z.object({ name })), []) })
} satisfies Record<keyof MasterDocuments, z.ZodObject>

/** A stored attribute sends them by their numbers. */
export const changedVariant = z.object({
  id: field.id,
  name,
  values: field.orElse(z.record(field.key, z.object({ name, deleted: field.optional(z.literal(1)) })), {})
})
