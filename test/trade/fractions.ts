/** Exact arithmetic for the model: `exact(0.1).plus(0.2).near(0.3)`. No rounding of the system's can hide here. */
export type Amount = Fraction | number

/** What a number between two programs may be off by without meaning anything. */
export const HAIR = 1e-7

export class Fraction {
  readonly top: bigint
  readonly bottom: bigint

  constructor(top: bigint, bottom = 1n) {
    const common = commonDivisor(top, bottom) * (bottom < 0n ? -1n : 1n)
    this.top = top / common
    this.bottom = bottom / common
  }

  plus(other: Amount): Fraction {
    const { top, bottom } = exact(other)
    return new Fraction(this.top * bottom + top * this.bottom, this.bottom * bottom)
  }
  minus(other: Amount): Fraction {
    return this.plus(exact(other).times(-1))
  }
  times(other: Amount): Fraction {
    const { top, bottom } = exact(other)
    return new Fraction(this.top * top, this.bottom * bottom)
  }
  over(other: Amount): Fraction {
    const { top, bottom } = exact(other)
    return new Fraction(this.top * bottom, this.bottom * top)
  }
  /** So many percent of this. */
  percent(rate: Amount): Fraction {
    return this.times(rate).over(100)
  }
  floor(): Fraction {
    const rest = ((this.top % this.bottom) + this.bottom) % this.bottom
    return new Fraction((this.top - rest) / this.bottom)
  }

  isZero(): boolean {
    return this.top === 0n
  }
  isBelow(other: Amount): boolean {
    return this.minus(other).top < 0n
  }
  /** Equal, or apart by no more than the slack. */
  isNear(other: Amount, slack: Amount = 0): boolean {
    return !exact(slack).isBelow(this.minus(other)) && !exact(slack).isBelow(exact(other).minus(this))
  }

  toNumber(): number {
    return Number((this.top * 10n ** 12n) / this.bottom) / 1e12
  }
  toString(): string {
    return String(this.toNumber())
  }
}

/** A number counts as the decimal that it prints as. */
export function exact(value: Amount): Fraction {
  if (value instanceof Fraction) return value
  const [digits, exponent = '0'] = String(value).split('e')
  const [whole, decimals = ''] = digits.split('.')
  const shift = Number(exponent) - decimals.length
  return new Fraction(BigInt(whole + decimals) * 10n ** BigInt(Math.max(0, shift)), 10n ** BigInt(Math.max(0, -shift)))
}

export const ZERO = exact(0)
export const ONE = exact(1)

export const sum = (values: Amount[]): Fraction => values.reduce<Fraction>((all, value) => all.plus(value), ZERO)

function commonDivisor(one: bigint, other: bigint): bigint {
  while (other) [one, other] = [other, one % other]
  return one < 0n ? -one : one
}
