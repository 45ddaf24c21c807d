import type { MasterDocuments } from '../documents'
import { refuse } from '../refusal'

/** The field that holds a family's percent, for those that have one. */
const PERCENT_FIELD: Partial<Record<keyof MasterDocuments, string>> = {
  tax: 'percent',
  charge: 'percent',
  discount: 'discount'
}

export function checkMasterData(type: keyof MasterDocuments, fields: Record<string, unknown>): void {
  if (typeof fields.name !== 'string' || !fields.name.trim()) refuse('The name is missing.')
  const percentField = PERCENT_FIELD[type]
  if (percentField && !isPercent(fields[percentField])) refuse('The percent must be a number from 0 to 100.')
  if (type === 'slab') checkRates(fields.rates)
}

const isPercent = (value: unknown) => typeof value === 'number' && value >= 0 && value <= 100

function checkRates(rates: unknown): void {
  if (!Array.isArray(rates) || rates.length === 0) return refuse('A slab needs at least one rate.')
  const isValid = (rates as { percent?: unknown }[]).every(rate => isPercent(rate.percent))
  if (!isValid) refuse('Every rate of a slab needs a percent from 0 to 100.')
}
