/** Sales, purchases and their returns in one shape, for what treats all four alike. */
import type { PurchaseHeader, PurchaseLine, SaleHeader, SaleLine } from './fieldOrders'
import type { StoredPayment, TransDoc } from './transDoc'

export type BillLine = Partial<SaleLine & PurchaseLine>
export type BillHeader = Partial<
  Omit<SaleHeader & PurchaseHeader, 'discount'> & { time: number; parentId: number; discount: number | object }
>

export interface Bill {
  doc: TransDoc
  /** Its number among those of its kind. */
  id: number
  isReturn: boolean
  /** In ms. */
  time: number
  header: BillHeader
  lines: BillLine[]
  payments: StoredPayment[]
}

export function billOf(doc: TransDoc): Bill {
  if ('info' in doc) return bill(doc, doc.id, doc.info, doc.items)
  if ('sales_info' in doc) return bill(doc, doc.sale_id, doc.sales_info, doc.sale_items)
  return bill(doc, doc.receiving_id, doc.receivings_info, doc.receiving_items)
}

function bill(doc: TransDoc, id: number, header: BillHeader, lines: BillLine[]): Bill {
  const time = header.sale_time || header.receiving_time || header.time || 0
  return { doc, id, isReturn: 'info' in doc, time, header, lines, payments: doc.payments }
}
