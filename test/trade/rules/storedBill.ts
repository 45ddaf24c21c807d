/** What was stored of a sale, a purchase or a return has to add up by itself. */
import type { ComputedPurchaseLine, ComputedSaleLine } from '../../../src/transactions/computeUtils'
import type { PurchaseDiscount } from '../../../src/transactions/documents/fieldOrders'
import { clientOf, readBill, type StoredBill } from '../clientView'
import { exact, sum, type Amount, type Fraction } from '../fractions'
import type { Kind } from '../model'
import type { Shop } from '../shop'

/** Gives what it has read. `slack` is how far the total may be from the lines; absent: its own round-off. */
export async function checkStored(
  shop: Shop,
  id: string,
  kind: Kind,
  total: Fraction,
  slack?: Amount
): Promise<StoredBill> {
  const bill = readBill(await shop.server.databases.maindb.get(id), kind)
  const { header, lines, payments, isReturn } = bill
  const what = isReturn ? `${kind} return` : kind
  const ofLines = sum(lines.map(line => line.total))
  const kept = sum(payments.flatMap(({ payment_amount, returnAmt = 0 }) => [payment_amount, -returnAmt]))
  const figures = `total ${header.total}, lines ${ofLines}, ${header.subtotal} + ${header.taxes.Total}, paid ${kept}`

  shop.check(total.isNear(header.total) && total.isNear(kept), `a stored ${what} equals its payments`, figures)
  const isSum = ofLines.isNear(sum([header.subtotal, header.taxes.Total]))
  const roundOff = header.round_off_method === 'none' ? 0 : 1
  shop.check(isSum && total.isNear(ofLines, slack ?? roundOff), `a stored ${what} equals its lines and taxes`, figures)
  if (isReturn) return bill
  const again = totalReadByClient(shop, kind, bill)
  shop.check(total.isNear(again), `the client reads the total of a ${what}`, `${again}; ${figures}`)
  return bill
}

/** As reports and returns reckon it. */
function totalReadByClient(shop: Shop, kind: Kind, { header, lines }: StoredBill): Fraction {
  const { computeCart, computePurchaseCart } = clientOf(shop).computeUtils
  const cart =
    kind === 'sale'
      ? computeCart(lines as ComputedSaleLine[], header.round_off_method, 1)
      : computePurchaseCart(lines as ComputedPurchaseLine[], 'none', header.discount as PurchaseDiscount)
  return exact(cart.total)
}
