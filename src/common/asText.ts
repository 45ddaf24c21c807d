/** To compare what forms hold. A field that was filled and emptied again counts as untouched. */
export const asText = (...records: unknown[]): string =>
  JSON.stringify(records, (_key, value: unknown) => value || undefined)

/** Tells whether what a form holds has changed since it was noted last. Until it is noted, it has not. */
export function changesOf(typed: () => unknown) {
  let noted: string | undefined
  return {
    note: () => void (noted = asText(typed())),
    isChanged: () => noted !== undefined && asText(typed()) !== noted
  }
}
