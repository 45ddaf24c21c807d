/** The search through all fields of a record, nested ones too. Records must not change: each one's text is made once. */

/**
 * Fields of the database itself. If they were searched, "Tom" would find every customer, because of ids such as
 * "customer_17".
 */
const UNSEARCHED = new Set(['_id', '_rev', '$index'])
const RECORDS_A_SLICE = 1000

const texts = new WeakMap<object, string>()

export function matching<Item extends object>(records: readonly Item[], search = ''): Item[] {
  const wanted = search.toLowerCase()
  return records.filter(record => !wanted || textOf(record).includes(wanted))
}

export interface KeySearch<Item> {
  /** Stops as soon as it has found so many. */
  first(most: number, search?: string): Item[]
}

/**
 * For a long list that does not change and is searched at every key. Its texts are made ahead, in
 * slices, and stand in an array: looking each one up by its record takes five times as long as searching it.
 */
export function keySearch<Item extends object>(records: readonly Item[]): KeySearch<Item> {
  const made: string[] = []
  const textAt = (place: number) => (made[place] ??= textOf(records[place]))

  function makeSlice(): void {
    const end = Math.min(made.length + RECORDS_A_SLICE, records.length)
    while (made.length < end) textAt(made.length)
    if (end < records.length) setTimeout(makeSlice)
  }
  setTimeout(makeSlice)

  return {
    first(most, search = '') {
      const wanted = search.toLowerCase()
      const found: Item[] = []
      for (let place = 0; place < records.length && found.length < most; place++)
        if (textAt(place).includes(wanted)) found.push(records[place])
      return found
    }
  }
}

function textOf(record: object): string {
  let text = texts.get(record)
  if (text === undefined) texts.set(record, (text = valuesOf(record, []).join('\n').toLowerCase()))
  return text
}

function valuesOf(value: unknown, found: unknown[]): unknown[] {
  if (typeof value !== 'object') found.push(value)
  else for (const key in value) if (!UNSEARCHED.has(key)) valuesOf(value[key as keyof object], found)
  return found
}
