/** A second one of the same name would silently take the place of the first. */
export function byName<Value>(kind: string, entries: [string, Value][]): Map<string, Value> {
  const named = new Map<string, Value>()
  for (const [name, value] of entries) {
    if (named.has(name)) throw new Error(`There are two ${kind} named "${name}"`)
    named.set(name, value)
  }
  return named
}
