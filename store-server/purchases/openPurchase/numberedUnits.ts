import type { UniqueDetails } from '../../documents'
import { refuseTakenNumbers } from '../../items/catalogueIndex'
import { refuse } from '../../refusal'
import type { CallContext } from '../../restCalls'
import { uniqueNumbers } from '../../sales/openSale/uniqueUnits'
import type { OpenPurchase, PurchaseLine } from './openPurchase'

/** Each unit brings its numbers, and none of them is in the cart or in stock. */
export async function checkNewUnits(purchase: OpenPurchase, added: PurchaseLine, context: CallContext): Promise<void> {
  if (purchase.mode === 'return') refuse(`${added.name} has serial or IMEI numbers: send it back by a purchase return.`)
  checkCount(added)
  const seen = new Set(unitsOf(purchase).flatMap(uniqueNumbers))
  for (const number of added.uniqueDetails.flatMap(uniqueNumbers)) {
    if (seen.has(number)) refuse(`${number} is in the cart already.`)
    seen.add(number)
  }
  await checkNotInStock(purchase, added.uniqueDetails, context)
}

export function checkCount({ name, quantity, uniqueDetails, is_serialized, imeiCount }: PurchaseLine): void {
  const isWhole = ({ serialnumber, imeiNumbers }: UniqueDetails) =>
    (!is_serialized || serialnumber) && imeiNumbers.filter(Boolean).length >= imeiCount
  if (uniqueDetails.length !== quantity || !uniqueDetails.every(isWhole))
    refuse(`Each ${name} needs its serial or IMEI numbers: the quantity is the count of those entered.`)
}

export const unitsOf = ({ lines }: Pick<OpenPurchase, 'lines'>): UniqueDetails[] =>
  lines.flatMap(line => line.uniqueDetails)

/** What the purchase under edit has brought itself is in stock until the edit is stored. */
export async function checkNotInStock({ edited }: OpenPurchase, units: UniqueDetails[], context: CallContext) {
  const own = new Set(edited?.units.flatMap(uniqueNumbers))
  const others = units.filter(unit => !uniqueNumbers(unit).every(number => own.has(number)))
  await refuseTakenNumbers(context.shop, others)
}
