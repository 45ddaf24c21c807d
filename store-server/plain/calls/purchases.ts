/** The purchase in progress. What happens to a stored one is in `settlements.ts`. */
import { z } from 'zod'
import { ITEM_FIELDS, typedUnits, unitsInfo } from '../documents/items'
import { numberedAnew } from '../habits'
import {
  any,
  billText,
  fields,
  flag,
  id,
  isoTime,
  list,
  nothing,
  number,
  optional,
  record,
  text,
  unread,
  type PromisedCalls
} from '../promises'

/** The cart gives back what was sent. */
const unitInCart = record({
  serialnumber: any,
  imeiNumbers: list(id.transform(sent => (String(sent).startsWith('0') ? sent : Number(sent))))
})

/** `quantity` too, but that isn't sent with every line. */
const LINE = {
  line: number,
  item_id: number,
  unitsInfo,
  ...fields(
    `name skuName attributeInfo unit unitId baseUnitId multipleUnits batchId expiry hasBatchNumber hasExpiryDate
    hasVariants purchasePrice mrp sellingPrice price receiving_quantity discount discountBy discounted_price total
    totalNoGlobalDiscount totalNoTaxNoDiscount totalNoTaxWithDiscount subTotal totalTaxPercent itemTaxList imeiCount
    is_serialized bReadyForCheckout`
  )
}

const billDiscount = record(fields('method amount percent bPercent value'))

const afterLineEdit = {
  cart: list(record({ ...LINE, quantity: number, uniqueDetails: optional(list(unitInCart)) })).transform(numberedAnew),
  discount: optional(billDiscount),
  ...fields('bReadyForCheckout total totalNoGlobalDiscount totalNoTaxNoDiscount amountDue')
}

const PURCHASE = {
  ...afterLineEdit,
  payments: list(record(fields('payment_type payment_amount'))),
  ...fields(
    `payment_options payments_total payments_cover_total payment_type taxes supplier supplier_id supplierGSTIN
    supplier_isCreditAllowed supplier_credit_limit supplier_email supplier_phone bLocalTax mode checkNo invoice_number
    print_after_sale wcInfo receiving_time comment`
  )
}

/** Every change of the purchase in progress is answered with all of it. */
const purchase = record(PURCHASE)
const receipt = record({ ...PURCHASE, ...fields('receiving_id employee transaction_time invoiceNumber') })

/** Goods with variants or several units bring the record of their item along. */
const ITEM = fields(`_id item_id name categoryId images bomData quantity ${ITEM_FIELDS}`)

const expiry = optional(isoTime.nullable())

const payment = {
  payment_type: text,
  amount_tendered: number,
  comment: billText,
  checkNo: billText,
  purchaseDateTime: isoTime,
  ref_no: optional(text),
  invoiceNumber: optional(text),
  print_after_sale: optional(flag),
  wcInfo: optional(any)
}

const completion = {
  purchaseDateTime: isoTime,
  timeStamp: isoTime,
  comment: billText,
  checkNo: billText,
  invoice_number: optional(billText),
  print_after_sale: optional(flag),
  bLocalTax: flag,
  /** Only while a stored purchase is changed: as `receivingId` had it when the change began. */
  purchaseIdToEdit: optional(id)
}

const purchaseId = text.regex(/^receiving_\d+$/)

export const purchases: PromisedCalls = {
  'GET receivings/getReceivingsRestApi': [nothing, purchase],
  'POST receivings/cancelReceivingsRestApi': [nothing, purchase],
  'PUT receivings/changeModeRestApi': [
    { mode: z.enum(['receive', 'return']), stock_location: optional(z.literal('')) },
    purchase
  ],

  'PUT receivings/additem2ReceivingsRestApi': [
    {
      ...LINE,
      ...ITEM,
      item: number,
      unitId: optional(number),
      discountBy: optional(z.enum(['percent', 'value'])),
      discount: optional(number),
      line: optional(number),
      /** Without it the store server knows the prices itself. */
      unitsInfo: optional(unitsInfo),
      expiry,
      quantity: optional(number),
      uniqueDetails: optional(typedUnits)
    },
    purchase
  ],
  /** Takes off one unit, or those in `uniqueDetails`. */
  'PUT receivings/removeItemfromReceivingsRestApi': [
    { ...LINE, item: number, expiry, uniqueDetails: optional(typedUnits) },
    purchase
  ],
  /** Here `item` is the number of the line. */
  'POST receivings/DeleteItemFromCartRestApi': [{ item: number }, purchase],
  'PUT receivings/editRecvItemRestApi': [
    { ...LINE, quantity: number, expiry, uniqueDetails: optional(typedUnits) },
    record({ ...afterLineEdit, warning: optional(text) })
  ],

  'POST receivings/setLocalTax': [{ params: record({ bLocalTax: flag }) }, purchase],
  'POST receivings/setGlobalDiscount': [
    {
      params: record({ method: text, amount: optional(number), percent: number, bPercent: flag, value: number })
    },
    purchase
  ],
  /** Null takes the supplier off. */
  'PUT receivings/addSupplier2RecRestApi': [{ supplier_id: number.nullable() }, unread],

  'POST receivings/add_paymentRestApi': [payment, purchase],
  /** Takes the type of the payment. */
  'GET receivings/delete_paymentRestApi': [{ payment_id: text }, purchase],
  'GET receivings/set_invoice_number_enabledRestApi': [{ sales_invoice_number_enabled: text }, unread],
  'GET receivings/setInvoiceNumber4RecevingsRestApi': [{ recevings_invoice_number: text }, unread],
  'GET receivings/set_print_after_saleRestApi': [{ print_after_sale: text }, unread],
  'PUT receivings/completeReceiveRestApi': [completion, receipt],

  'PUT receivings/initEditPurchase': [{ receivingId: id }, purchase],
  'GET receivings/printPurchase': [{ purchaseId }, receipt],
  'DELETE receivings/deletePurchase': [{ receivings_id: id }, unread]
}
