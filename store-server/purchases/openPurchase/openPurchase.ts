import type { Lot } from '../../../src/catalogue/lots'
import { SUPPLIERS } from '../../../src/credit/creditSides'
import { PURCHASE_ON_CREDIT } from '../../../src/transactions/documents/creditPayments'
import { creditIn } from '../../../src/transactions/money/settlement'
import type { UniqueDetails, UnitsInfo } from '../../documents'
import type { BillDiscount, DiscountMethod } from '../../sales/arithmetic/billDiscount'
import type { PricedLine } from '../../sales/arithmetic/saleAmounts'
import type { Payment } from '../../sales/openSale/openSale'

declare module '../../sessions' {
  interface SessionState {
    purchase: OpenPurchase
  }
}

/** A line keeps what it needs of its item, as it was when it was added. */
export interface PurchaseLine extends Lot, Pick<PricedLine, 'quantity' | 'discount' | 'discountBy' | 'taxes' | 'slab'> {
  /** Names the line in edits and removals; no other line of the purchase ever gets it. */
  line: number
  item_id: number
  name: string
  hsn: string
  description: string
  skuName: string
  /** The batch that the goods went to; empty until they are booked. */
  stockKey: string
  unitId: number
  unit: string
  baseUnitId: number
  /** The entry of `unitId` has the line's price. */
  unitsInfo: UnitsInfo
  /** The units as they were before the buyer typed anything: only what differs is booked. */
  knownUnits: UnitsInfo
  bPPTaxInclusive: boolean
  multipleUnits: boolean
  hasBatchNumber: boolean
  hasExpiryDate: boolean
  hasVariants: boolean
  is_serialized: boolean
  imeiCount: number
  uniqueDetails: UniqueDetails[]
}

export { PURCHASE_ON_CREDIT }

/** What the buyer tells about a purchase besides its lines and payments. */
export interface PurchaseDetails {
  comment: string
  checkNo: string
  invoice_number: string
  print_after_sale: boolean
  /** In ms. */
  time?: number
}

export type PurchaseMode = 'receive' | 'return'

export interface OpenPurchase {
  lines: PurchaseLine[]
  /** The highest line number given so far. */
  lastLine: number
  /** Quantities and money are negative in a return. */
  mode: PurchaseMode
  payments: Payment[]
  billDiscount?: BillDiscount & { method: DiscountMethod }
  /** False: bought from another state. */
  bLocalTax: boolean
  supplier_id?: number
  details: PurchaseDetails
  /** The stored purchase that this one will replace, and what that has booked. */
  edited?: { receiving_id: number; credit: number; creditor?: number; decimalDigits: number; units: UniqueDetails[] }
}

export const newPurchase = (): OpenPurchase => ({
  lines: [],
  lastLine: 0,
  mode: 'receive',
  payments: [],
  bLocalTax: true,
  details: { comment: '', checkNo: '', invoice_number: '', print_after_sale: false }
})

export const priceOf = ({ unitsInfo, unitId }: PurchaseLine): number => unitsInfo[unitId].purchasePrice

export const creditOf = (payments: Payment[]) => creditIn(payments, SUPPLIERS)

/** 1 for a purchase, -1 for a return. */
export const directionOf = ({ mode }: OpenPurchase): number => (mode === 'return' ? -1 : 1)
