/** A sale from before the day for one job alone, with a customer of its own: no other job touches either. */
import type { CustomerDocument } from '../../../store-server/documents'
import { SALE_ON_CREDIT } from '../../../store-server/sales/openSale/openSale'
import type { SaleDocument } from '../../../store-server/sales/storedSale/saleDocument'
import {
  joinFields,
  SALE_HEADER,
  SALE_LINE,
  splitFields
} from '../../../store-server/sales/storedSale/transactionFields'
import { ofType, type StoredDocument } from '../kindOfWrite'
import { oneOf, type Random } from '../plan'

export interface EarlierBill {
  /** Of the sale, and of its invoice. */
  number: number
  total: number
  phone: string
  /** Of its only line: 2 or more. */
  quantity: number
}

const FIRST_PHONE = 7_000_000_000

/** Gives what adds one more to the documents. */
export function earlierBills(documents: StoredDocument[], random: Random): (isOnCredit: boolean) => EarlierBill {
  const [someone] = ofType<CustomerDocument>(documents, 'customer')
  const models = ofType<SaleDocument>(documents, 'sale').filter(isPlain)

  return isOnCredit => {
    const { sale_items, sales_info } = oneOf(models, random)
    const number = Math.max(...ofType<SaleDocument>(documents, 'sale').map(({ sale_id }) => sale_id)) + 1
    const head = splitFields(SALE_HEADER, sales_info)
    const total = Number(head.total)
    const [_id, phone, debt] = [`sale_${number}`, String(FIRST_PHONE + number), isOnCredit ? total : 0]
    const customer: CustomerDocument = {
      ...someone,
      _id: `customer_${phone}`,
      person_id: Number(phone),
      phone_number: phone,
      credit_balance: debt
    }
    const sale: SaleDocument = {
      _id,
      sale_id: number,
      sales_info: joinFields(SALE_HEADER, { ...head, _id, num: number, customer_id: phone, pending_amount: debt }),
      sale_items,
      payments: JSON.stringify([{ payment_type: isOnCredit ? SALE_ON_CREDIT : 'Cash', payment_amount: total }])
    }
    documents.push(customer, sale)
    return { number, total, phone, quantity: Number(splitFields(SALE_LINE, sale_items[0]).quantity_purchased) }
  }
}

function isPlain({ sale_items }: SaleDocument): boolean {
  const { baseUnitId, quantity_purchased, unitId } = splitFields(SALE_LINE, sale_items[0])
  return sale_items.length === 1 && unitId === baseUnitId && /^[2-9]$/.test(quantity_purchased)
}
