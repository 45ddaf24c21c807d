/** The search through all fields of a record, nested ones too. Records must not change: each one's text is made once. */

/** The database's own: "customer_17" would be found by "Tom", and a revision by chance. */
const UNSEARCHED = new Set(['_id', '_rev', '$index'])
const RECORDS_A_SLICE = 1000

const texts = new WeakMap<object, string>()

/** With `most` it stops as soon as it has found so many. */
export function matching<Item extends object>(records: readonly Item[], search = '', most = Infinity): Item[] {
  const wanted = search.toLowerCase()
  const found: Item[] = []
  for (const record of records) {
    if (found.length >= most) break
    if (!wanted || textOf(record).includes(wanted)) found.push(record)
  }
  return found
}

/** Makes the texts of a long list in the background, so that the first key does not wait for them. */
export async function prepareSearch(records: readonly object[]): Promise<void> {
  for (let start = 0; start < records.length; start += RECORDS_A_SLICE) {
    await new Promise(resolve => setTimeout(resolve))
    records.slice(start, start + RECORDS_A_SLICE).forEach(textOf)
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
