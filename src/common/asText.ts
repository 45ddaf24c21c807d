/** To compare what forms hold. A field that was filled and emptied again counts as untouched. */
export const asText = (...records: unknown[]): string =>
  JSON.stringify(records, (_key, value: unknown) => value || undefined)
