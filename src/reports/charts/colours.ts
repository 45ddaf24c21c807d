const COLOURS = [
  '#0f766e',
  '#f59e0b',
  '#0369a1',
  '#be185d',
  '#65a30d',
  '#7c3aed',
  '#c2410c',
  '#22d3ee',
  '#475569',
  '#f9a8d4',
  '#854d0e'
]

/** Hues that are so far apart never repeat. */
const GOLDEN_ANGLE = 137.5

/** Of the slice at this place. */
export const colourAt = (place: number) => COLOURS[place] ?? `hsl(${(place * GOLDEN_ANGLE) % 360}, 55%, 65%)`
