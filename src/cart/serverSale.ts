/**
 * The sale that the store server holds for this client. Every change of the cart is answered
 * with the whole of it; the client shows it and never works out a figure itself.
 */
import type { UnitId } from '../common/screenKit'

/** A line is never written to: whoever edits one takes a copy and hands it to `saleItemEdit`. */
export interface CartLine {
  /** Names the line in edits and removals; no other line of the sale ever gets it. */
  readonly line: number
  readonly item_id: number
  readonly name: string
  /** Name of the variant. */
  readonly skuName: string
  readonly categoryId: number
  readonly item_number: string
  readonly hsn: string
  readonly stockKey: string
  readonly batchId: string
  readonly expiry: string
  /** Below 0 in a return. */
  readonly quantity: number
  readonly unit: string
  readonly unitId: UnitId
  /** Of one unit. */
  readonly price: number
  readonly sellingPriceExcludingTax: number
  readonly mrp: number
  readonly purchasePrice: number
  /** In percent of the price, however it was given: `typedDiscount` is what a form shows. */
  readonly discount: number
  readonly discountBy: 'percent' | 'value'
  /** What the whole line is cheaper by. */
  readonly discounted_price: number
  /** What is taxed, after the bill discount too. */
  readonly discounted_total: number
  /** Before the bill discount. */
  readonly totalWithTax: number
  readonly itemTaxList: readonly { name: string; percent: number; Amt: number }[]
  readonly bOTG: boolean
  /** Sold unit by unit, each with its numbers. */
  readonly is_serialized: boolean
  readonly imeiCount: number
  readonly serialnumber: string
  readonly imeiNumbers: (string | number)[]
  readonly warranty: number | string
  readonly warrantyTerms: string
  readonly amt4loyalty: number
  /** Tables send it with each edit. */
  readonly loyaltyPerc?: number | string
}

export interface SalePayment {
  payment_type: string
  payment_amount: number
  ref_no?: string
}

export { SALE_ON_CREDIT } from '../transactions/documents/creditPayments'

/** A customer without a record, as an answered sale names one. */
export interface WalkInCustomer {
  invoiceCustomerName?: string
  invoiceCustomerNumber?: string
  invoiceCustomerAddress?: string
  invoiceCustomerCity?: string
  invoiceCustomerPincode?: string | number
  quorvId?: string
}

export interface ShippingDetails {
  address?: string
  pin?: string | number
}

export interface ServerSale {
  cart: readonly CartLine[]
  /** Sum of the lines' quantities. */
  totalQuantity: number

  /** To be paid for the whole bill. */
  total: number
  /** Of the lines before tax, discounts and charges. */
  noTaxNoDiscountNoCharges: number
  /** What the discount on the bill is a percent of. Older store servers don't name it. */
  discountBase?: number
  /** Before the bill discount. */
  totalNoSpotDiscount: number
  /** All discounts. */
  discount: number
  /** The bill discount. Screens type into it; the next answer says what holds. */
  globalDiscountInfo?: { amt: number; percent: number }
  /** What the last answer said of it, whatever is typed since; the server never sends it. */
  appliedDiscount?: { amt: number; percent: number }
  subtotal: number
  /** What is taxed. */
  discounted_subtotal: number
  totalTax: number
  /** What a restaurant adds beside the taxes, by name. */
  charges?: Record<string, number>
  /** Tax name to amount. */
  taxes: Record<string, number>
  /** The same by name and rate: "CGST 9%". */
  taxesWithPercents: Record<string, number>
  /** Its keys are the columns of the next two. */
  taxNames: Record<string, string>
  /** Rate to its taxes by name, and `taxable`. */
  taxDetailed: Record<string, Record<string, number>>
  /** HSN code to `{ rate: amount }` for each tax name, and `taxable`. */
  hsnTaxes: Record<string, Record<string, number | Record<string, number>>>

  payments: SalePayment[]
  payments_total: number
  /** 1 once the payments cover the total, else 0. */
  payments_cover_total: number
  /** Payment type to its label. */
  payment_options: Record<string, string>
  /** Below 0 when overpaid. */
  amount_due: number
  /** Of a sale that several tills can have open. Older store servers don't name it. */
  version?: number
  /** Dishes that were ordered, and are not on the table's bill any more. Older store servers don't name them. */
  takenOff?: readonly Pick<CartLine, 'line' | 'name' | 'price' | 'quantity' | 'skuName' | 'unit'>[]
  /** The box "Amount Tendered"; the server never sends it. */
  amount_tendered?: number | ''
  /** False: something is still missing. Not every store server names it. */
  bReadyForCheckout?: boolean

  /** False: sold into another state. */
  bLocalTax: boolean
  mode: 'sale' | 'return'
  /** The price profile that it began with. Absent before its first line, and from older store servers. */
  pProfileId?: number
  stock_location?: string
  employee_id?: string
  /** Of a cart that a new login gives back: it stays the same then. Other store servers don't name it. */
  cartsId?: string
  /** What the server says about the stock of what was just added or edited. */
  warning: string | false
  deliveryCharge: number
  print_after_sale: boolean
  /** Made from a sales quotation. */
  bSalesQuotation?: boolean
  /** Of a quotation, in ms. */
  expDate?: number
  nxtCDate?: number
  /** Made from a delivery order. */
  bHomeDelivery?: boolean

  /** Absent without a customer, like all that follows about one. */
  customer_id?: number
  customer?: string
  customer_compnay_name?: string
  phone_number?: string
  customer_email?: string
  customerGSTIN?: string
  customer_address?: string
  city?: string
  pincode?: string | number
  cust_state_name?: string
  customer_isCreditAllowed?: boolean
  customer_credit_limit?: number
  credit_balance?: number

  /** Of a stored sale that is being changed: what its checkout said the first time. */
  sale_time?: string
  comment?: string
  cheQueNo?: string
  vehicle_phNo?: string
  vehicleNo?: string
  wcInfo?: WalkInCustomer
  shippingDetails?: ShippingDetails
  state_name?: string
}

/** A completed sale, as checkout and quick pay answer it: what the receipt shows. */
export interface StoredSale extends ServerSale {
  sale_id: number
  num: number
  prefix: string
  invoiceCheckpoint: number
  amount_change: number
  /** The tax invoice is wanted besides the receipt. */
  invoice: boolean
  /** Its first 11 characters are the date. */
  transaction_time: string
  /** Name of the employee. */
  employee: string
  comments?: string
  bSalesOrder?: boolean
  salesQuat_id?: string
}

export const emptySale = (): ServerSale => ({
  cart: [],
  totalQuantity: 0,
  total: 0,
  noTaxNoDiscountNoCharges: 0,
  totalNoSpotDiscount: 0,
  discount: 0,
  subtotal: 0,
  discounted_subtotal: 0,
  totalTax: 0,
  taxes: {},
  taxesWithPercents: {},
  taxNames: {},
  taxDetailed: {},
  hsnTaxes: {},
  payments: [],
  payments_total: 0,
  payments_cover_total: 0,
  payment_options: {},
  amount_due: 0,
  bLocalTax: true,
  mode: 'sale',
  warning: false,
  deliveryCharge: 0,
  print_after_sale: false
})

export const ORDER_CLOSED = 'This order is not open any more: it was paid or cancelled on another device.'

/** Some refusals come as a successful answer that is a text: what the cashier is to read. */
export type SaleAnswer = ServerSale | string

export function unlessRefused<Sale extends ServerSale>(answer: Sale | string): Sale {
  if (typeof answer === 'string') throw new Error(answer)
  return wholeSale(answer)
}

/**
 * Not every store server names what an empty sale has not, its `cart` included. Some write quantities as texts, and say
 * `true` when the payments cover the total, or how much of it they cover.
 */
export const wholeSale = <Sale extends ServerSale>(answer: Sale): Sale => ({
  ...emptySale(),
  ...answer,
  cart: (answer.cart ?? []).map(line => ({ ...line, quantity: Number(line.quantity) })),
  payments_cover_total: Number(answer.payments_cover_total) >= 1 ? 1 : 0
})

/** What a screen shows of the sale; `serverSalesDataClone` on its screen. */
export interface SaleState {
  /** The last answer. */
  salesData: ServerSale
  /** Number of lines. */
  noOfItemsInCart: number
  /** Sum of the lines' quantities. */
  totalItems: number
  /** Sum of price by quantity. */
  totalValue: number
  loyaltyAmt4sale: number
}

export const emptySaleState = (): SaleState => ({
  salesData: emptySale(),
  noOfItemsInCart: 0,
  totalItems: 0,
  totalValue: 0,
  loyaltyAmt4sale: 0
})
