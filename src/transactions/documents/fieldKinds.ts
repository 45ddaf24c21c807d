/**
 * What a field of a flat text holds. Each kind reads one part of the text; a text that ends
 * before the field gives no part at all.
 */
export type FieldReader = (part?: string) => unknown

/** An empty field holds an empty record, also where a list is expected. */
export type ListOf<Entry> = Entry[] | { length?: undefined }

/** Stored lists may have a null where a deleted tax stood. */
export const entriesOf = <Entry>(list?: ListOf<Entry>) => (Array.isArray(list) ? list.filter(Boolean) : [])

export const text = (part?: string) => part

/** Both read as far as the part is a number, and make NaN of what begins with none. */
export const whole = (part?: string) => (part ? parseInt(part, 10) : 0)
export const real = (part?: string) => (part ? parseFloat(part) : 0)

/** Tables are called "12", but also "G1" and "12A". */
export const wholeOrText = (part = '') => (/^\d*$/.test(part) ? whole(part) : part)

export const yesNo = (part = '') => ['yes', 'true'].includes(part.toLowerCase())

/** `optional` ones are absent when the field is empty. */
export const json =
  <Value extends object>() =>
  (part?: string) =>
    (part ? JSON.parse(part) : {}) as Value
export const optional =
  <Value>() =>
  (part?: string) =>
    part ? (JSON.parse(part) as Value) : undefined

/** A number, or the record of how the discount was given. An empty record is no discount. */
export const discount =
  <Value extends object>() =>
  (part = '') => {
    if (!part.startsWith('{')) return real(part)
    const given = JSON.parse(part) as Value
    return Object.keys(given).length ? given : 0
  }
