/** Deep comparison. Only what the reference has is looked for; each difference adds a line to the list. */

type Rest = [tolerance?: number, excludedKeys?: string[], differences?: string[], path?: string]

export function compareObject(reference: unknown, instance: unknown, ...rest: Rest): boolean {
  const [tolerance = 0, excludedKeys = [], differences = [], path = ''] = rest
  const found = Object(instance) as Record<string, unknown>
  for (const [key, expected] of Object.entries(Object(reference) as Record<string, unknown>)) {
    if (excludedKeys.includes(key)) continue
    const below: Rest = [tolerance, excludedKeys, differences, `${path}/${key}`]
    const value = found[key]
    if (!(key in found)) differences.push(`${path}/${key} is missing`)
    else if (Array.isArray(expected) && Array.isArray(value)) compareArray(expected, value, ...below)
    else if (kindOf(expected) === 'object' && kindOf(value) === 'object') compareObject(expected, value, ...below)
    else if (!isSame(expected, value, tolerance))
      differences.push(`${path}/${key} is ${JSON.stringify(value)}, not ${JSON.stringify(expected)}`)
  }
  return differences.length === 0
}

/** Elements are compared as records: numbers have no keys, and never differ. */
export function compareArray(reference: unknown[], instance: unknown[] | undefined, ...rest: Rest): boolean {
  const [tolerance, excludedKeys, differences = [], path = ''] = rest
  if (instance?.length !== reference.length) differences.push(`${path} has not ${reference.length} elements`)
  else
    reference.forEach((element, place) =>
      compareObject(element, instance[place], tolerance, excludedKeys, differences, `${path}/${place}`)
    )
  return differences.length === 0
}

const kindOf = (value: unknown) => (value === null ? 'null' : Array.isArray(value) ? 'list' : typeof value)

const isSame = (expected: unknown, value: unknown, tolerance: number) =>
  typeof expected === 'number' && typeof value === 'number'
    ? Math.abs(expected - value) <= tolerance
    : expected === value
