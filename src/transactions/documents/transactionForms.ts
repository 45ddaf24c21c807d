/** The four kinds of stored transactions, by the type in their documents' ids. */
import {
  PURCHASE_HEADER,
  PURCHASE_LINE,
  PURCHASE_RETURN_HEADER,
  SALE_HEADER,
  SALE_LINE,
  SALE_RETURN_HEADER,
  type FieldOrder
} from './fieldOrders'
import type { TransKind } from './transDoc'

export interface TransactionForm {
  kind: TransKind
  /** Where the document has its number, its header and its lines. */
  id: string
  /**
   * A document with nothing under this name is skipped by `fromDocument`.
   */
  header: string
  lines: string
  headerFields: FieldOrder
  lineFields: FieldOrder
}

/**
 * Both kinds of returns use these names, so a returned document's fields alone do not tell a sale
 * from a purchase.
 */
const asReturn = { id: 'id', header: 'info', lines: 'items' }

/**
 * The keys must equal the types in stored ids: "saleReturn_9" is looked up as `saleReturn`.
 */
export const FORMS = {
  sale: {
    kind: 'sale',
    id: 'sale_id',
    header: 'sales_info',
    lines: 'sale_items',
    headerFields: SALE_HEADER,
    lineFields: SALE_LINE
  },
  saleReturn: { kind: 'sale', ...asReturn, headerFields: SALE_RETURN_HEADER, lineFields: SALE_LINE },
  receiving: {
    kind: 'purchase',
    id: 'receiving_id',
    header: 'receivings_info',
    lines: 'receiving_items',
    headerFields: PURCHASE_HEADER,
    lineFields: PURCHASE_LINE
  },
  receivingReturn: { kind: 'purchase', ...asReturn, headerFields: PURCHASE_RETURN_HEADER, lineFields: PURCHASE_LINE }
} as const satisfies Record<string, TransactionForm>

export type TransactionType = keyof typeof FORMS

/**
 * For rows without a document, which have no type to look up. `fromValue` takes an id record like
 * {id: 9} for a return and {sale_id: 2} for a sale.
 */
export function formOf(kind: TransKind, isReturn: boolean): TransactionForm {
  if (kind === 'purchase') return isReturn ? FORMS.receivingReturn : FORMS.receiving
  return isReturn ? FORMS.saleReturn : FORMS.sale
}
