/** What differs between two states of a document: `item_3.info.name: Tea -> Salt`. */
export function changedPaths(id: string, before?: object, after?: object): string[] {
  const [old, now] = [leavesOf(before, id), leavesOf(after, id)]
  const paths = [...new Set([...old.keys(), ...now.keys()])]
  return paths
    .filter(path => old.get(path) !== now.get(path))
    .map(path => `${path}: ${String(old.get(path))} -> ${String(now.get(path))}`)
}

/** An absent value and an empty text say the same. */
function leavesOf(value: unknown, path: string, leaves = new Map<string, unknown>()): Map<string, unknown> {
  if (value && typeof value === 'object') {
    for (const [key, inner] of Object.entries(value)) if (key !== '_rev') leavesOf(inner, `${path}.${key}`, leaves)
  } else if (value !== undefined && value !== '') leaves.set(path, value)
  return leaves
}

/** The same path of whatever document: `item_.info.name`. */
export const fieldOf = (change: string): string =>
  change
    .split(':')[0]
    .replace(/_\d+\..*\./, '.')
    .replace(/\d+/g, '')
