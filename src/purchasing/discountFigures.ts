import type { ReceiveData } from './serverPurchase'

/** The figures between the sum of the lines and the total. There are none without a discount on the bill. */
export function discountFigures({ discount, total = 0, totalNoGlobalDiscount = 0 }: ReceiveData) {
  if (!discount?.value) return []
  return [
    { label: 'Items', amount: totalNoGlobalDiscount },
    { label: 'On-Bill Discount', amount: total - totalNoGlobalDiscount }
  ]
}
