/** Whether two records would be stored alike. A field that was filled and emptied again counts as absent. */
export function isSameRecord(one: object, other: object): boolean {
  return asStored(one) === asStored(other)
}

function asStored(record: object): string {
  const filled = Object.entries(record).filter(([, value]) => value !== undefined && value !== null && value !== '')
  return JSON.stringify(filled.sort(([one], [other]) => (one < other ? -1 : 1)))
}
