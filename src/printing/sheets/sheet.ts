/** A plain document, from top to bottom; DocumentSheet.vue draws it. All of it is plain text. */
import type { ShopOnPaper } from '../paper/shopOnPaper'
import { text, type LabelledValue } from '../receipt/receipt'

export interface SheetRow {
  /** The name, then its figures. */
  cells: string[]
  /** Small lines below it. */
  details?: LabelledValue[]
}

export interface SheetTable {
  title?: string
  headings: string[]
  rows: SheetRow[]
}

export interface SheetTotal extends LabelledValue {
  /** The most important line, which the reader looks for. */
  isMain?: boolean
}

export interface Sheet {
  logo?: string
  company?: string
  contact?: string[]
  title: string
  subtitles?: string[]
  facts?: LabelledValue[]
  tables?: SheetTable[]
  totals?: SheetTotal[]
  notes?: string[]
}

type Absent = false | '' | 0 | null | undefined

/** The entries whose condition holds: `present(isPaid && line('Paid', amount), …)`. */
export const present = <Entry>(...entries: (Entry | Absent)[]) => entries.filter(Boolean) as Entry[]

export const line = (label: string, value?: string | number | null): SheetTotal => ({ label, value: text(value) })

export const mainLine = (label: string, value: string): SheetTotal => ({ label, value, isMain: true })

/** Without the "-0" of a plain minus. */
export const negated = (amount?: number) => (amount === undefined ? undefined : 0 - amount)

/** Such as a restaurant's service charge. The lines' amounts are without them. */
export const chargeLines = (charges: Readonly<Record<string, number>> = {}, { figure }: ShopOnPaper): SheetTotal[] =>
  Object.entries(charges).map(([name, amount]) => line(`${name}:`, figure(amount)))

export const withVariant = ({ name, skuName }: { name?: string; skuName?: string }) =>
  skuName ? `${text(name)} (${skuName})` : text(name)

export const quantityWithUnit = (
  { quantity, unit }: { quantity?: number | string; unit?: string },
  shop: Pick<ShopOnPaper, 'quantity'>
) => `${shop.quantity(quantity)} ${text(unit)}`.trim()

/** The name of the unit that every shop has. */
const PIECES = 'Nos'

/** Pieces need no unit. A kilogram does, or the kitchen would make one piece. */
export const quantityToCook: typeof quantityWithUnit = (dish, shop) =>
  Number.isInteger(Number(dish.quantity)) && (dish.unit ?? PIECES) === PIECES
    ? String(dish.quantity)
    : quantityWithUnit(dish, shop)

export function letterhead({ settings: { ownersInfo = {} } }: ShopOnPaper): Pick<Sheet, 'company' | 'contact'> {
  return { company: ownersInfo.company, contact: present(ownersInfo.address, ownersInfo.phone, ownersInfo.email) }
}
