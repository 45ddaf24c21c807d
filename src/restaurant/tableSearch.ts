import type { TableEntry } from './restaurantDataSvc/tableEntry'

/** The tables in which the text stands anywhere, their KOTs included; after a "!" those in which it does not. */
export function tablesFound(tables: readonly TableEntry[], typed: string): TableEntry[] {
  const isNegated = typed.startsWith('!')
  const text = typed.slice(isNegated ? 1 : 0).toLowerCase()
  return tables.filter(table => !text || holds(table, text) !== isNegated)
}

/** A revision is random: some of its letters would match nearly every text. */
const isSearched = (field: string) => field !== '_rev' && !field.startsWith('$')

function holds(value: unknown, text: string): boolean {
  if (typeof value !== 'object')
    return value !== undefined && `${value as string | number}`.toLowerCase().includes(text)
  return Object.entries(value ?? {}).some(([field, part]) => isSearched(field) && holds(part, text))
}
