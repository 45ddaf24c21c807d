import { z } from 'zod'

type Described = z.core.JSONSchema.JSONSchema
type Path = (string | number)[]

const WRONG_VALUES: unknown[] = [undefined, null, true, -1, 1e308, 'constructor', [], [null], {}, { toString: 1 }]

/** Fields that steer the database, slipped into a record. */
const SNEAKED = { _deleted: true, _sneaked: true }

/** Of a record with more fields, such as the settings, each field gets only every n-th wrong value. */
const MOST_INPUTS = 400

/**
 * Inputs that fit the schema but for one place. The rest is plausible (ids are 1), so that many get past the schema
 * and reach the call's own code. `known` gives fields by name that can't be guessed.
 */
export function bentInputs(schema: z.ZodType, known: Record<string, unknown> = {}): { what: string; input: object }[] {
  const sample = sampleOf(z.toJSONSchema(schema, { unrepresentable: 'any' }), known) as object
  const paths = pathsIn(sample)
  const step = Math.ceil((paths.length * WRONG_VALUES.length) / MOST_INPUTS)
  const bent = (path: Path, value: unknown) => ({
    what: `${path.join('.')} = ${JSON.stringify(value)}`,
    input: JSON.parse(JSON.stringify(replaced(sample, path, value))) as object
  })
  if (!paths.length) return []
  return [
    ...[[], ...paths.filter(path => path.length === 1 && isRecord(valueAt(sample, path)))].map(path =>
      bent(path, { ...(valueAt(sample, path) as object), ...SNEAKED })
    ),
    bent([], []),
    bent([], {}),
    ...paths.flatMap((path, place) =>
      WRONG_VALUES.filter((_, index) => (index + place) % step === 0).map(value => bent(path, value))
    )
  ]
}

function sampleOf(described: Described | boolean | undefined, known: Record<string, unknown>): unknown {
  if (typeof described !== 'object') return '1'
  const { type, properties, additionalProperties, items, anyOf = described.oneOf } = described
  if (anyOf)
    return sampleOf(
      anyOf.find(choice => choice.const !== '' && choice.type !== 'null'),
      known
    )
  if (described.enum ?? described.const) return described.enum?.[0] ?? described.const
  if (type === 'array') return [sampleOf([items].flat()[0], known)]
  if (type === 'boolean') return false
  if (type === 'number' || type === 'integer') return Math.max(1, described.minimum ?? 1)
  if (type !== 'object') return '1'
  if (!properties) return { 1: sampleOf(additionalProperties, known) }
  return Object.fromEntries(
    Object.entries(properties).map(([name, one]) => [name, known[name] ?? sampleOf(one, known)])
  )
}

const isRecord = (value: unknown) => typeof value === 'object' && value !== null && !Array.isArray(value)

function pathsIn(value: unknown): Path[] {
  if (typeof value !== 'object' || value === null) return []
  return Object.entries(value).flatMap(([name, inner]) => [[name], ...pathsIn(inner).map(path => [name, ...path])])
}

const valueAt = (value: unknown, path: Path) =>
  path.reduce((outer, name) => (outer as Record<string, unknown>)[name], value)

function replaced(outer: unknown, [name, ...rest]: Path, value: unknown): unknown {
  if (name === undefined) return value
  const copy = Object.assign(Array.isArray(outer) ? [] : {}, outer)
  return Object.assign(copy, { [name]: replaced(valueAt(outer, [name]), rest, value) })
}
