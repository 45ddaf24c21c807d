/** Chance that a seed fixes: each step throws its own dice, so it does the same when others are left out. */
export interface Dice {
  /** 1 to `most`. */
  upTo(most: number): number
  odds(chance: number): boolean
  /** Nothing from an empty list. */
  pick<Value>(list: readonly Value[]): Value
}

export function diceOf(seed: number): Dice {
  function next(): number {
    seed = (seed + 0x6d2b79f5) | 0
    let mixed = Math.imul(seed ^ (seed >>> 15), 1 | seed)
    mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 2 ** 32
  }
  const upTo = (most: number) => 1 + Math.floor(next() * most)
  return { upTo, odds: chance => next() < chance, pick: list => list[upTo(list.length) - 1] }
}
