/** What the steps read in the store server's answers about a cart, of either kind. */
import type { UnitsInfo } from '../../store-server/documents'

export interface CartAnswer {
  cart: ShownLine[]
  total: number
  taxes: Record<string, number>
  charges?: Record<string, number>
  payments: { payment_type: string; payment_amount: number }[]
  payments_total: number
  /** Of a sale. */
  subtotal: number
  globalDiscountInfo?: { amt: number; percent: number }
  pProfileId?: number
  bLocalTax: boolean
  /** Of a sale that several tills can have open. */
  version?: number
  customer_id?: number
  supplier_id?: number
}

export interface ShownLine {
  line: number
  name: string
  stockKey: string
  quantity: number
  unit: string
  price: number
  discount: number
  itemTaxList: { Amt: number }[]
  /** What is taxed: of a sale, and of a purchase. */
  discounted_total?: number
  subTotal?: number
  /** Of a purchase. */
  unitsInfo?: UnitsInfo
}

/** What a receipt shows: compared when it is printed again. */
export const receiptOf = ({ total, taxes, payments_total, cart }: CartAnswer): string =>
  JSON.stringify([
    total,
    taxes,
    payments_total,
    cart.map(({ name, quantity, unit, price }) => [name, quantity, unit, price])
  ])
