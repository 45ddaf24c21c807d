/** Finds a text in any value of a record, at any depth. Each record's values are joined once, before anybody types. */
export interface DuesSearch {
  find<Dues extends object>(records: Dues[], text: string): Dues[]
  /** Joins them a few at a time, so that the screen stays awake. */
  prepare(records: object[]): void
  stop(): void
}

const RECORDS_AT_ONCE = 100

export function duesSearch(): DuesSearch {
  const texts = new WeakMap<object, string>()
  let timer: ReturnType<typeof setTimeout> | undefined

  function textOf(record: object): string {
    if (!texts.has(record)) texts.set(record, [...valuesIn(record, new Set())].join('\n').toLowerCase())
    return texts.get(record)!
  }

  function prepare(records: object[]): void {
    clearTimeout(timer)
    if (!records.length) return
    timer = setTimeout(() => {
      records.slice(0, RECORDS_AT_ONCE).forEach(textOf)
      prepare(records.slice(RECORDS_AT_ONCE))
    })
  }

  return {
    find(records, text) {
      const wanted = text.trim().toLowerCase()
      return wanted ? records.filter(record => textOf(record).includes(wanted)) : records
    },
    prepare,
    stop: () => clearTimeout(timer)
  }
}

function valuesIn(value: unknown, found: Set<unknown>): Set<unknown> {
  if (typeof value !== 'object') found.add(value)
  else for (const part of Object.values(value ?? {})) valuesIn(part, found)
  return found
}
