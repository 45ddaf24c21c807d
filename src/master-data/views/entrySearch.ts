/** Fields that nobody sees. */
const HIDDEN_FIELDS = ['_id', '_rev', 'id', '$index']

/** Whether a field of the entry, or of the records in it, holds the text; case does not count. */
export function holdsText(entry: object, text: string): boolean {
  const wanted = text.trim().toLowerCase()
  return !wanted || valuesOf(entry).some(value => String(value).toLowerCase().includes(wanted))
}

function valuesOf(record: object): unknown[] {
  return Object.entries(record as Record<string, unknown>)
    .filter(([field]) => !HIDDEN_FIELDS.includes(field))
    .flatMap(([, value]) => (typeof value === 'object' && value !== null ? valuesOf(value) : [value]))
}
