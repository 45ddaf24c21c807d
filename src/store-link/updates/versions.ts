/** Versions come as numbers (351) or as texts ("1.1.1-351") and are compared number by number. */
export type Version = string | number

/** A version that is missing counts as never reached. */
export function hasReached(running: Version | undefined, wanted: Version | undefined): boolean {
  const have = numbersOf(running)
  const want = numbersOf(wanted)
  if (have.length === 0 || want.length === 0) return false
  const position = want.findIndex((number, index) => number !== (have[index] ?? 0))
  return position < 0 || (have[position] ?? 0) > want[position]
}

function numbersOf(version: Version = ''): number[] {
  return (String(version).match(/\d+/g) ?? []).map(Number)
}
