/** What sections of the settings are made of. */

/** A section with one value. */
export interface Setting<Value> {
  value?: Value
}

/** A number, or the text that somebody typed for it: read it with Number(). */
export type TypedNumber = number | string
