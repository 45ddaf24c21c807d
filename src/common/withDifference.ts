/**
 * What somebody changed, laid over what somebody else may have changed meanwhile:
 *
 *   withDifference({ price: 159, mrp: 200 }, { price: 139, mrp: 200 }, { price: 139, mrp: 210 })   // price 159, mrp 210
 *
 * Gives `present` with whatever differs between `opened` and `edited`, at any depth. When both have changed a list,
 * each entry counts by itself: `present` keeps its order, and new entries follow.
 */
export function withDifference<Value>(present: Value, opened: unknown, edited: unknown): Value {
  if (isSame(opened, edited)) return present
  if (isSame(present, opened)) return edited as Value
  if (Array.isArray(present) && Array.isArray(edited))
    return listWithDifference(present, Array.isArray(opened) ? opened : [], edited) as Value
  if (!isRecord(present) || !isRecord(opened) || !isRecord(edited)) return edited as Value
  const changed: Record<string, unknown> = { ...present }
  for (const key of Object.keys({ ...opened, ...edited })) {
    const value = withDifference(present[key], opened[key], edited[key])
    if (value === undefined) delete changed[key]
    else changed[key] = value
  }
  return changed as Value
}

function listWithDifference(present: unknown[], opened: unknown[], edited: unknown[]): unknown[] {
  // The rows of a table, of which nobody has added or removed one.
  if ([opened, edited].every(list => list.length === present.length) && present.every(isNameless))
    return present.map((row, position) => withDifference(row, opened[position], edited[position]))
  const [before, after] = [opened, edited].map(list => new Map(list.map(entry => [identityOf(entry), entry])))
  const known = new Set(present.map(identityOf))
  const kept = present.flatMap(entry => {
    const id = identityOf(entry)
    if (after.has(id)) return [withDifference(entry, before.get(id), after.get(id))]
    return before.has(id) ? [] : [entry]
  })
  return [...kept, ...edited.filter(entry => !known.has(identityOf(entry)) && !before.has(identityOf(entry)))]
}

const ID_FIELDS = ['_id', 'id', 'item_id', 'ingredientsId', 'stockKey']

const idOf = (entry: unknown) => isRecord(entry) && ID_FIELDS.map(name => entry[name]).find(id => id !== undefined)
const isNameless = (entry: unknown) => isRecord(entry) && idOf(entry) === undefined
/** Without an id an entry is only the same while nothing in it differs. */
const identityOf = (entry: unknown) => JSON.stringify(idOf(entry) || entry)

const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value) && !(value instanceof Date)

const isSame = (one: unknown, other: unknown) => JSON.stringify(one) === JSON.stringify(other)
