/**
 * The fields of stored transactions, which are flat texts of parts joined by ";". The order of
 * the names here is the order of the parts, so a new field must be the last one of its text. Beware of groups that two
 * texts share: `purchaseRest` ends the text of a purchase, but not that of a return. The store server writes the texts
 * by lists of its own, in `store-server/sales/storedSale/transactionFields.ts`: add the field there too.
 */
import type { UnitsInfo } from '../../catalogue/itemDocuments'
import {
  discount,
  json,
  optional,
  real,
  text,
  whole,
  wholeOrText,
  yesNo,
  type FieldReader,
  type ListOf
} from './fieldKinds'

export type FieldOrder = Record<string, FieldReader>
export type RecordOf<Order extends FieldOrder> = { [Name in keyof Order]: ReturnType<Order[Name]> }

/** By tax name, with `Total`. */
export type TaxAmounts = Record<string, number>

/** A tax or charge of a line. One with an `item_id` counts only where that item is meant. */
export interface Rate {
  name?: string
  percent: number | string
  item_id?: number
}

export interface BillDiscount {
  percent?: number
  /** Any other method takes the discount off the total. */
  discountMethod?: string
  amt?: number
}

export interface PurchaseDiscount {
  method?: string
  percent?: number
  amount?: number
}

/** One unit of goods that are sold by number. */
export interface UnitNumbers {
  serialnumber?: string
  imeiNumbers?: string[]
}

const numbering = { _id: text, num: whole, invoicePrefix: text, invoiceCheckpoint: whole }

const saleDetails = {
  refBookingId: text,
  checkNo: text,
  /** A customer without a record. */
  wcInfo: optional<{ name?: string; phone_number?: string }>(),
  customer_id: whole,
  employee_id: text,
  customer: text,
  employee: text,
  comment: text,
  vehicle_phNo: text,
  vehicleNo: text,
  total: real,
  /** Without tax. */
  subtotal: real,
  taxes: json<TaxAmounts>(),
  /** By GST rate. */
  taxDetailed: json<Record<string, TaxAmounts>>(),
  cost: real,
  profit: real,
  quantity: real,
  deliveryCharge: real,
  deliveryBoy: text,
  /** "true" or "false". */
  bHomeDelivery: text,
  /** What is still due on credit. */
  pending_amount: real,
  type: text,
  state_name: text,
  GSTIN: text,
  round_off_method: text,
  shippingDetails: json<{ address?: string; pin?: number | string }>(),
  globalDiscountInfo: json<BillDiscount>(),
  tableNo: wholeOrText,
  pProfileId: whole,
  order_no: text
}

const saleRest = { rmPnts: real, discount: discount(), t_no: text, purchaseOrderDocId: text }

/** Times are in ms. */
export const SALE_HEADER = { ...numbering, sale_time: whole, ...saleDetails, loyaltyEarned: real, ...saleRest }
/** `parentId` is the sale whose goods came back. */
export const SALE_RETURN_HEADER = { ...numbering, time: whole, ...saleDetails, parentId: whole, ...saleRest }

export const SALE_LINE = {
  name: text,
  category: text,
  hsn: text,
  item_id: whole,
  uniqueItemCode: text,
  ItemType: text,
  stockKey: text,
  batchId: text,
  skuName: text,
  unit: text,
  unitId: text,
  baseUnitId: text,
  unitsInfo: json<UnitsInfo>(),
  line: whole,
  quantity_purchased: real,
  discount_percent: real,
  /** The line's share of the bill discount. */
  gDiscountPercent: real,
  /** Of one unit, without tax. */
  purchasePrice: real,
  sellingPrice: real,
  mrp: real,
  item_location: text,
  bSPTaxInclusive: yesNo,
  bPPTaxInclusive: yesNo,
  taxes: json<TaxAmounts>(),
  itemTaxList: json<ListOf<Rate>>(),
  slab: json<object>(),
  expiry: text,
  stock_name: text,
  chargesList: json<ListOf<Rate>>(),
  chargesTaxList: json<ListOf<Rate>>(),
  warranty: text,
  warrantyTerms: text,
  total: real,
  subTotal: real,
  cost: real,
  profit: real,
  imeiNumbers: json<ListOf<string>>(),
  serialnumber: text
}

const purchaseDetails = {
  checkNo: text,
  supplier_id: whole,
  employee_id: text,
  supplier: text,
  employee: text,
  comment: text,
  invoice_number: text,
  payment_type: text,
  pending_amount: real,
  total: real,
  subtotal: real,
  taxes: json<TaxAmounts>(),
  taxDetailed: json<Record<string, TaxAmounts>>(),
  quantity: real
}

const purchaseRest = {
  type: text,
  round_off_method: text,
  amount_tendered: real,
  GSTIN: text,
  state_name: text,
  discount: discount<PurchaseDiscount>(),
  interState: yesNo
}

export const PURCHASE_HEADER = {
  _id: text,
  receiving_time: whole,
  ...purchaseDetails,
  receiving_id: whole,
  ...purchaseRest
}
export const PURCHASE_RETURN_HEADER = {
  _id: text,
  time: whole,
  ...purchaseDetails,
  id: text,
  ...purchaseRest,
  parentId: whole
}

export const PURCHASE_LINE = {
  name: text,
  hsn: text,
  item_id: whole,
  batchId: text,
  stockKey: text,
  skuName: text,
  line: whole,
  description: text,
  quantity_purchased: real,
  taxes: json<TaxAmounts>(),
  total: real,
  subTotal: real,
  expiry: text,
  unitId: text,
  baseUnitId: text,
  /** The entry of `unitId` has the line's purchase price. */
  unitsInfo: json<UnitsInfo>(),
  bPPTaxInclusive: yesNo,
  item_location: text,
  itemTaxList: json<ListOf<Rate>>(),
  slab: json<object>(),
  unit: text,
  hasExpiryDate: yesNo,
  is_serialized: yesNo,
  hasBatchNumber: yesNo,
  imeiCount: whole,
  hasVariants: yesNo,
  /** In percent. */
  discount: discount<PurchaseDiscount>(),
  uniqueDetails: json<ListOf<UnitNumbers>>()
}

export type SaleHeader = RecordOf<typeof SALE_HEADER>
export type SaleReturnHeader = RecordOf<typeof SALE_RETURN_HEADER>
export type SaleLine = RecordOf<typeof SALE_LINE>
export type PurchaseHeader = RecordOf<typeof PURCHASE_HEADER>
export type PurchaseReturnHeader = RecordOf<typeof PURCHASE_RETURN_HEADER>
export type PurchaseLine = RecordOf<typeof PURCHASE_LINE>
