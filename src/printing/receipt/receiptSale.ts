/** What a receipt shows of a sale. The store server has worked out every amount; any of them may be missing. */

export interface ReceiptTax {
  name: string
  Amt?: number
  percent?: number | string
}

export interface ReceiptLine {
  line?: number
  item_id?: number
  name?: string
  skuName?: string
  serialnumber?: string
  imeiCount?: number
  imeiNumbers?: readonly (string | number)[]
  batchId?: string | number
  expiry?: string | number | Date | null
  quantity?: number | string
  unit?: string
  item_number?: string | number
  hsn?: string | number
  mrp?: number
  warranty?: string | number
  warrantyTerms?: string
  price?: number
  sellingPriceExcludingTax?: number
  /** What is taxed. */
  discounted_total?: number
  /** Of the whole line. */
  discounted_price?: number
  /** In percent of the price, however it was given. */
  discount?: number
  itemTaxList?: readonly ReceiptTax[]
  totalWithTax?: number
}

export interface ReceiptPayment {
  payment_type: string
  payment_amount?: number
}

/** Tax name → amount. */
export type TaxAmounts = Readonly<Record<string, number>>

/** The one tax rate of an HSN code → amount. */
export type RateAmount = Readonly<Record<string, number>>

export interface ReceiptSale {
  sale_id?: number | string
  num?: number | string
  /** Its first 11 characters are the date. */
  transaction_time?: string
  tableNo?: number | string
  order_no?: number | string
  employee?: string
  comments?: string
  /** This receipt was printed before. */
  bRePrint?: boolean

  customer_id?: number
  customer?: string
  customer_compnay_name?: string
  phone_number?: string | number
  customer_email?: string
  customerGSTIN?: string
  customer_address?: string
  /** False for a sale into another state, which `state_name` names. */
  bLocalTax?: boolean
  state_name?: string
  /** Where the goods go, when that is not the buyer's address. */
  shippingDetails?: { address?: string; pin?: string | number }

  cart?: readonly ReceiptLine[]
  totalQuantity?: number
  /** Before the discount on the whole bill. */
  totalNoSpotDiscount?: number
  discount?: number
  /** The discount on the whole bill. */
  globalDiscountInfo?: { amt?: number; percent?: number }
  discounted_subtotal?: number
  totalTax?: number
  /** What a restaurant adds beside the taxes, by name. */
  charges?: Readonly<Record<string, number>>
  total?: number

  payments?: readonly ReceiptPayment[]
  cheQueNo?: string | number
  cur_giftcard_value?: number
  amount_change?: number
  /** What the buyer owed before this sale; null on an old bill that doesn't tell. */
  credit_balance?: number | null

  taxes?: TaxAmounts
  /** Tax name with its rate → amount. */
  taxesWithPercents?: TaxAmounts
  /** Its keys are the columns of the two breakups below. */
  taxNames?: Readonly<Record<string, unknown>>
  /** Rate → amounts by tax name, and "taxable". */
  taxDetailed?: Readonly<Record<string, TaxAmounts>>
  /** HSN code → rate and amount by tax name, and "taxable". */
  hsnTaxes?: Readonly<Record<string, Readonly<Record<string, RateAmount | number>>>>
}

/** A sale of a filling station. */
export interface FuelSale {
  billNo?: number | string
  transacID?: number | string
  vehicleNo?: string
  date?: string | number | Date
  time?: string
  pumpID?: number | string
  nozzelNo?: number | string
  name?: string
  density?: number | string
  preset_value?: number
  price?: number
  discounted_total?: number
  quantity?: number | string
}
