import { z } from 'zod'
import { ROUND_OFF_METHODS } from '../../src/common/numbers/rounding'
import * as field from '../fields'
import { defaultSettings, SETTINGS_ID } from './defaultSettings'

const MOST_DECIMALS = 10

/** Forms keep a number as it was typed and an emptied field as null, so a single value may be of any simple kind. */
const singleValue = z.union([z.string(), z.number().min(-1e15).max(1e15), z.boolean(), z.null()])

/** What is a record or a list in a new shop's settings has to be one. A new setting needs no line here. */
function shapedLike(model: unknown): z.ZodType {
  if (Array.isArray(model)) return z.array(model.length ? shapedLike(model[0]) : z.unknown())
  return field.isRecord(model) ? field.openObject(fieldsLike(model)) : singleValue
}

function fieldsLike(model: object): Record<string, z.ZodType> {
  return Object.fromEntries(Object.entries(model).map(([name, value]) => [name, shapedLike(value).optional()]))
}

/** Checked, but kept as it was sent: what a terminal has changed is found by comparing. */
const asSent = (schema: z.ZodType) =>
  singleValue.superRefine((input, context) => {
    const [issue] = schema.safeParse(input).error?.issues ?? []
    // Without its message, which does not name the field.
    if (issue) context.addIssue({ ...issue, message: undefined, input } as z.core.$ZodRawIssue)
  })

const { _id, ...DEFAULTS } = defaultSettings('')

/** The sections that sales are reckoned and numbered by. */
const RECKONED_WITH = {
  numberFormat: field.openObject({
    ...fieldsLike(DEFAULTS.numberFormat),
    roundOffMethod: z.enum(ROUND_OFF_METHODS).default('none'),
    decimalDigits: asSent(field.wholeNumber(0, MOST_DECIMALS))
  }),
  discount: field.openObject({
    ...fieldsLike(DEFAULTS.discount),
    defaultSalesDiscount: asSent(field.optional(field.percent)).optional()
  }),
  dateTime: field.openObject({ ...fieldsLike(DEFAULTS.dateTime), timeformat: z.string(), dateformat: z.string() }),
  invoiceDefaultCheckpoint: field.openObject({ ...fieldsLike(DEFAULTS.invoiceDefaultCheckpoint), prefix: z.string() }),
  invoiceCheckpointValue: z.array(field.openObject({ value: asSent(field.id), prefix: z.string() })),
  invoiceCurrentCheckpoint: asSent(field.id)
}

/** A terminal's whole copy of the settings. */
export const settingsInput = field.openObject({
  _id: z.literal(SETTINGS_ID, 'These are no settings of this shop.'),
  _rev: field.optional(z.string().regex(/^\d+-\w+$/)),
  ...fieldsLike(DEFAULTS),
  ...z.object(RECKONED_WITH).partial().shape,
  terminals: z.record(field.key, field.openObject({})).optional()
})
