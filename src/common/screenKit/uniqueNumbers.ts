/** Serial and IMEI numbers: finding the ones that occur twice. Both kinds share one name space. */

/** One serialised unit. */
export interface UniqueDetails {
  /** Empty when the unit has none. */
  serialnumber: string
  /** Some store servers keep them as numbers, so they are compared as texts. */
  imeiNumbers: (string | number)[]
}

/** IMEI numbers go to the store server as numbers, but for those that begin with a zero: they would lose it. */
export const sentImei = (imei: string | number) => (String(Number(imei)) === imei ? Number(imei) : imei)

export const withSentImeis = (unit: UniqueDetails): UniqueDetails => ({
  ...unit,
  imeiNumbers: unit.imeiNumbers.map(sentImei)
})

/** A cart line or an item's variant with the units it stands for. */
export interface HasUniqueDetails {
  uniqueDetails?: UniqueDetails[] | Record<string, UniqueDetails>
}

export interface ItemEntryCheck {
  itemExists: boolean
  message: string
}

export function checkIfDuplicateItemEntry(
  entry: UniqueDetails,
  ...lists: (readonly unknown[] | undefined)[]
): ItemEntryCheck {
  const numbers = [...(entry.serialnumber === '' ? [] : [entry.serialnumber]), ...entry.imeiNumbers]
  const itemExists = lists.some(list => list?.some(element => numbers.some(number => holds(element, number))))
  return { itemExists, message: itemExists ? 'Item you are trying to add is already added' : '' }
}

/** Whether the element is the number, or a record or list that holds it at any depth. */
function holds(element: unknown, number: string | number): boolean {
  if (typeof element !== 'object' || element === null) return String(element) === String(number)
  // Keys with a dollar sign are a screen's own bookkeeping.
  return Object.entries(element).some(([key, value]) => !key.startsWith('$') && holds(value, number))
}

/** What to tell about the numbers that occur more than once; empty when there are none. */
export function repeatText(entries: readonly UniqueDetails[], others: readonly HasUniqueDetails[] = []): string {
  const seen = new Set<string>()
  const isRepeated = (number: string | number) => seen.size === seen.add(String(number)).size
  let serials = ''
  let imeis = ''

  for (const { serialnumber, imeiNumbers } of [
    ...entries,
    ...others.flatMap(other => Object.values(other.uniqueDetails ?? {}))
  ]) {
    if (serialnumber && isRepeated(serialnumber)) serials += `${serialnumber}, `
    for (const number of imeiNumbers) if (isRepeated(number)) imeis += `${number}, `
  }
  return (serials && ` Duplicate Serial Numbers:${serials}`) + (imeis && `\n Duplicate IMEI numbe: ${imeis}`)
}

export const hasRepeats = (values: readonly unknown[]): boolean => new Set(values).size < values.length
