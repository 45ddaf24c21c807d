import { z } from 'zod'
import type { UniqueDetails } from '../../documents'
import * as field from '../../fields'
import { refuse } from '../../refusal'
import type { OpenSale } from './openSale'

/** One unit, as clients send it. */
export const uniqueDetails = z.object({
  serialnumber: field.optionalText,
  imeiNumbers: field.orElse(z.array(field.optionalText), [])
})

/** The serial number and the IMEI numbers that one unit has. */
export const uniqueNumbers = ({ serialnumber, imeiNumbers }: UniqueDetails): string[] =>
  [serialnumber, ...imeiNumbers.map(String)].filter(Boolean)

export const isSameUnit = (one: UniqueDetails, other: UniqueDetails) =>
  JSON.stringify(uniqueNumbers(one)) === JSON.stringify(uniqueNumbers(other))

/** A unit has to be one that the batch still has, and it can be sold only once. */
export function checkUnit(sale: OpenSale, name: string, unit: UniqueDetails, available: UniqueDetails[]): void {
  const described = `${name} ${uniqueNumbers(unit).join(', ')}`
  if (!uniqueNumbers(unit).length) refuse(`Please choose which ${name} is sold: each has a serial or IMEI number.`)
  if (sale.lines.some(line => isSameUnit(line, unit))) refuse(`${described} is in the cart already.`)
  if (!available.some(other => isSameUnit(other, unit))) refuse(`${described} is not in stock.`)
}
