/** What came from outside as a text; a number counts as what it looks like, anything else as empty. */
export const asText = (value: unknown): string =>
  typeof value === 'string' || typeof value === 'number' ? String(value) : ''

/** What came from outside as a number, which forms may send as text; nothing for anything else. */
export function asNumber(value: unknown): number | undefined {
  const number = asText(value).trim() === '' ? NaN : Number(value)
  return Number.isFinite(number) ? number : undefined
}
