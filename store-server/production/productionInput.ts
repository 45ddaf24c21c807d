import { z } from 'zod'
import * as field from '../fields'

const itemId = z.string().regex(/^item_\d+$/)
export const planId = z.string().regex(/^pp_\d+$/)
const orNull = <Schema extends z.ZodType>(schema: Schema) => field.optional(schema).transform(value => value ?? null)

/** Checked where the item's name is known. */
const quantity = field.optional(field.signedQuantity)

/** The bill is stored as it is sent, with an id of its own. */
export const sentBill = z.looseObject({
  prepared_item_id: itemId,
  unitId: field.optional(field.id),
  factor: quantity,
  ingredient_info: field.optional(
    z.array(z.object({ ingredientsId: itemId, unitId: field.id, orderQuantity: quantity }))
  ),
  recipe: field.text.nullish(),
  avgTime: field.dateText.nullish(),
  selectedDifficultyLevel: field.wholeNumber(0, 5).nullish()
})

export const sentStockEntry = z.object({
  items: z.array(z.object({ item_id: field.id, stockKey: field.key, unitId: field.id, quantity })),
  bDecrement: field.flag
})

const planEntry = z.object({ item_id: itemId, unitId: field.id, baseUnitId: field.id, quantity })
const planPick = field.openObject({ stockKey: field.key, unitId: field.id, quantity })

export const sentPlan = z.object({
  _id: field.optional(planId),
  name: orNull(field.text),
  bomList: z.array(planEntry),
  ingredientList: field.orElse(z.array(planEntry.extend({ batchList: z.array(planPick) })), []),
  ppTimeStamp: field.optional(field.time),
  createdTs: field.optional(field.time),
  status: z.enum(['create', 'approved']),
  total: field.orElse(field.money, 0)
})
