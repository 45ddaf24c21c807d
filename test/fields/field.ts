/** What can be typed into a field, and how it stands there. */
import type { ElementHandle, Locator, Page } from 'playwright-core'
import { topmost } from './device'

/** A shop that writes 17,5. */
export const COMMA = Boolean(process.env.COMMA)

export interface Kind {
  label: string
  type: string
  mode: string
}

export type FieldElement = ElementHandle<HTMLInputElement>

export const isTime = ({ type }: Kind): boolean => /^(date|time)/.test(type)
export const isFigure = ({ mode }: Kind): boolean => mode === 'decimal'

export const fieldsOf = (page: Page): Locator =>
  topmost(page)
    .locator(':is(input:not([type=checkbox],[type=radio],[type=file],[role=combobox]), textarea):enabled:read-write')
    .filter({ visible: true })

export const kindOf = (field: FieldElement): Promise<Kind> =>
  field.evaluate(element => ({
    label: (
      element.getAttribute('aria-label') ??
      element.labels?.[0]?.querySelector('.q-field__label')?.textContent ??
      element.labels?.[0]?.textContent ??
      element.placeholder
    ).trim(),
    type: element.type,
    mode: element.inputMode
  }))

/** Always as many digits, so that no value is a part of another. */
let typed = 10_000

/** Another one each time: what stands in the field already, or in the one beside it, would show nothing. */
export function newValue(kind: Kind): string {
  typed++
  const day = `2027-03-${10 + (typed % 20)}`
  const time = `10:${10 + (typed % 50)}`
  if (kind.type === 'date') return day
  if (kind.type === 'time') return time
  if (kind.type === 'datetime-local') return `${day}T${time}`
  if (/mail/i.test(kind.label)) return `typed${typed}@example.com`
  if (/phone|mobile/i.test(kind.label)) return `98765${typed}`
  if (/^(IMEI|Serial No)/.test(kind.label)) return `3500000000${typed}`
  // A percentage too.
  if (isFigure(kind)) return `${11 + (typed % 80)}${COMMA ? ',5' : ''}`
  // "1" before it: a PIN code has six digits.
  return kind.mode === 'numeric' ? `1${typed}` : `Typed${typed}`
}

export const numberOf = (text: string): number =>
  text ? Number(COMMA ? text.replaceAll('.', '').replace(',', '.') : text.replaceAll(',', '')) : NaN

/** A figure may be written in another way, and a name in small letters. */
export const isSameText = (one: string, other: string): boolean =>
  one.trim().toLowerCase() === other.trim().toLowerCase() || numberOf(one) === numberOf(other)
