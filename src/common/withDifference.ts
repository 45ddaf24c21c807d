/**
 * What somebody changed, laid over what somebody else may have changed meanwhile:
 *
 *   withDifference({ price: 159, mrp: 200 }, { price: 139, mrp: 200 }, { price: 139, mrp: 210 })   // price 159, mrp 210
 *
 * Gives `present` with whatever differs between `opened` and `edited`, at any depth. Lists change as a whole.
 */
export function withDifference<Value>(present: Value, opened: unknown, edited: unknown): Value {
  if (!isRecord(present) || !isRecord(opened) || !isRecord(edited))
    return isSame(opened, edited) ? present : (edited as Value)
  const changed: Record<string, unknown> = { ...present }
  for (const key of Object.keys({ ...opened, ...edited })) {
    const value = withDifference(present[key], opened[key], edited[key])
    if (value === undefined) delete changed[key]
    else changed[key] = value
  }
  return changed as Value
}

const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value) && !(value instanceof Date)

const isSame = (one: unknown, other: unknown) => JSON.stringify(one) === JSON.stringify(other)
