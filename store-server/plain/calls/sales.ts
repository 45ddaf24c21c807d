/** The sale in progress that a store server holds for each session, and what becomes of it. */
import { z } from 'zod'
import {
  any,
  billText,
  exactly,
  fields,
  flag,
  id,
  isoTime,
  list,
  map,
  nothing,
  number,
  optional,
  record,
  text,
  unread,
  type PromisedCalls
} from '../promises'
import { numberedAnew } from '../habits'
import { receipt } from '../receipt'

const lineFields = {
  line: number,
  item_id: number,
  ...fields(
    `name quantity unit unitId price mrp purchasePrice bOTG discount discountBy discounted_price discounted_total
    totalWithTax taxes stockKey skuName expiry imeiCount is_serialized serialnumber imeiNumbers amt4loyalty`
  )
}

const saleFields = {
  /** 1 and above, or true, once the payments cover the total; before that it may be a part of 1. */
  payments_cover_total: number.transform(covered => covered >= 1 || 0.5),
  payments: list(record(fields('payment_type payment_amount'))),
  ...fields(
    `payment_options total subtotal noTaxNoDiscountNoCharges totalNoSpotDiscount discount totalTax globalDiscountInfo
    amount_due payments_total bLocalTax customer customer_id customer_credit_limit
    customer_isCreditAllowed customer_address pincode city phone_number cust_state_name warning mode employee_id
    deliveryCharge sale_time comment cheQueNo vehicle_phNo vehicleNo wcInfo shippingDetails state_name bSalesQuotation
    print_after_sale sales_invoice_number_enabled`
  )
}

/** Every change of the sale in progress is answered with all of it, or with a text that says why not. */
export const sale = record({
  /** Quantities may be texts. */
  cart: list(record({ ...lineFields, quantity: z.coerce.string() })).transform(numberedAnew),
  ...saleFields
})

/** A completed sale, with all that a receipt shows. */
export const storedSale = receipt.extend({
  ...saleFields,
  ...fields('prefix invoiceCheckpoint invoice bHomeDelivery bSalesOrder salesQuat_id'),
  cart: list(receipt.shape.cart.element.extend({ ...lineFields, ...fields('categoryId') }))
})

const storedSaleId = { num: id, prefix: text, invoiceCheckpoint: id }

/** What both ways to complete a sale may tell of it. */
const completion = {
  timeStamp: optional(isoTime),
  print_after_sale: optional(flag),
  bSendSMS: optional(flag),
  /** Of a customer without a record. */
  wcInfo: optional(exactly({ name: billText, phone_number: billText })),
  quorvId: optional(text),
  bServerPush: optional(flag),
  /** Of the stored sale that this one replaces. */
  saleIdToEdit: optional(id),
  num: optional(id),
  prefix: optional(text),
  invoiceCheckpoint: optional(id),
  sq_id: optional(text),
  purchaseOrderDoc: any.optional(),
  paymentType: optional(text)
}

export const checkout = {
  ...completion,
  timeStamp: isoTime,
  print_after_sale: flag,
  saleDateTime: optional(isoTime),
  calledFromTakeaway: optional(flag),
  state_name: optional(text),
  shippingDetails: optional(exactly({ address: optional(billText), pin: optional(id) })),
  person_id: optional(id),
  invoiceCustomerPincode: optional(id),
  t_no: optional(id),
  ...fields('bRequestQuorvPay quorvPaymentId amount_tendered'),
  ...fields(
    `invoiceCustomerName invoiceCustomerNumber invoiceCustomerAddress invoiceCustomerCity comment chequeNo vehicle_phNo
    vehicleNo`,
    billText
  )
}

/** What a filling station sells is no cart. */
const filling = fields(`billNo transacID vehicleNo date time pumpID nozzelNo name density preset_value price
  discounted_total quantity`)

const storedId = { saleid: text }
const suspended = { suspended_sale_id: id }

export const sales: PromisedCalls = {
  'GET sales/getSalesRestApi': [nothing, sale],
  'GET sales/getQuorvPendingSales': [nothing, unread],

  'POST sales/additemRestApi': [
    {
      item: number,
      stockKey: optional(text),
      /** Absent or empty: the unit that the item is usually sold in. */
      unitId: optional(id),
      uniqueDetails: optional(exactly({ serialnumber: optional(text), imeiNumbers: optional(list(id)) })),
      price: optional(number),
      discount: optional(number),
      discountBy: optional(text)
    },
    sale
  ],
  /** The whole line as it was answered, with what was changed. */
  'POST sales/editItemRestApi': [{ ...lineFields, loyaltyPerc: optional(id) }, sale],
  'POST sales/updateUnit': [{ line: number, unitId: id }, sale],
  /** One unit less. */
  'POST sales/removeitemRestApi': [{ item: number, stockKey: optional(text) }, sale],
  /** `item` is the number of the line. */
  'POST sales/DeleteItemFromCartRestApi': [{ item: number, stockKey: optional(text) }, sale],
  'POST salesPO/addPOtoCart': [{ param: any }, unread],

  /** Without a customer or an employee, the sale's own is taken off. */
  'POST sales/addCustomer2SaleRestApi': [{ customer_id: optional(id) }, sale],
  'POST sales/addEmployee2SaleRestApi': [{ employee_id: text }, unread],
  'POST sales/setGlobalDiscount': [{ value: number, bPercent: flag }, sale],
  'POST sales/saveGlobalDiscount': [
    { tableNo: id, order_no: id, value: number, bPercent: flag, discountMethod: text },
    sale
  ],
  'POST sales/setLocalTax': [{ bLocalTax: flag }, unread],
  'GET sales/getCartTaxes': [nothing, record({ taxAmount: number })],
  'PUT sales/changeModeRestApi': [{ mode: text, stock_location: text }, sale],
  'POST sales/setPrintAfterSaleRestApi': [{ sales_print_after_sale: flag }, unread],
  'POST sales/setInvoiceNumberEnabledRestApi': [{ sales_invoice_number_enabled: flag }, unread],
  'GET sales/setInvoiceNumberRestApi': [{ sales_invoice_number: text }, unread],

  'POST sales/add_paymentRestApi': [
    {
      payment_type: text,
      /** For a gift card its number. */
      amount_tendered: id,
      customersLoyalityAmt: optional(number),
      ref_no: optional(text)
    },
    sale
  ],
  /** `payment_id` is the type of the payment. */
  'GET sales/delete_paymentRestApi': [{ payment_id: text }, sale],
  'POST sales/completeSaleRestApi': [z.union([exactly(checkout), exactly(filling)]), storedSale],
  'POST sales/quickSaleRestApi': [
    {
      ...completion,
      payment_type: text,
      amount_tendered: number,
      bQuickOrder: flag,
      /** Of a table's order. */
      ...fields('table_no order_no invoice_no', id)
    },
    storedSale
  ],

  'POST sales/cancel_saleRestApi': [nothing, sale],
  'PUT sales/suspendSaleRestApi': [nothing, sale],
  'GET sales/allSuspendedSalesRestApi': [
    nothing,
    list(record(fields('sale_id sale_time customer_id customer employee')))
  ],
  /** The resumed sale takes the place of the one in progress. */
  'POST sales/unsuspendSaleRestApi': [suspended, sale],
  'DELETE sales/deleteSuspendedSale': [suspended, unread],
  /** So does a stored sale that is to be changed. */
  'PUT sales/initSalesEdit': [{ saleId: id, ...storedSaleId }, sale],

  'GET sales/printSaleRestApi': [{ saleId: text }, storedSale],
  /** One id for each sale, named "0", "1" and so on. */
  'GET sales/printMultipleSaleRestApi': [map(text), list(storedSale)],
  'GET sales/receiptRestApi': [storedId, record({ data: storedSale.extend(fields('taxesData')) })],
  'GET sales/printReceiptApi': [storedId, record({ data: storedSale })],
  'GET sales/invoiceRestApi': [storedId, record({ data: storedSale })],
  'GET sales/getSaleByIdApi': [any, unread],
  'GET sales/getSaleDocByID': [any, unread],
  'DELETE sales/deleteSale': [{ sale_id: id }, any],

  'GET sales/manageRestApi': [
    nothing,
    record({
      manageData: list(record(fields('sale_id sale_time customer_name amount_due'))),
      rowtotal: any,
      paysummary: list(record(fields('payment_type payment_amount count')))
    })
  ],
  'GET sales/deleteWholeSaleRestApi': [nothing, unread],

  'GET sales/saveTwoTerminalOdersRestApi': [{ customer_id: optional(text) }, sale],
  'GET sales/completeSale4TwoTerminalRestApi': [{ sale_id: text }, storedSale],
  'GET sales/unsuspendOrders4TwoTerminalRestApi': [any, any],
  'POST sales/saveSQRestApi': [any, any]
}
