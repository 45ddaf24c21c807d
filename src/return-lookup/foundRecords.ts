/** A stored sale or purchase with what can still be returned of it. */
import type { ComputedPurchaseLine, ComputedSaleLine } from '../transactions/computeUtils'
import type { PurchaseDiscount, PurchaseLine, SaleLine, UnitNumbers } from '../transactions/documents/fieldOrders'
import type {
  PurchaseDoc,
  PurchaseReturnDoc,
  SaleDoc,
  SaleReturnDoc,
  WholeDocument
} from '../transactions/documents/transDoc'
import type { ComputedCart } from '../transactions/money/cart'

export type FoundSaleLine = SaleLine & ComputedSaleLine
export type FoundPurchaseLine = PurchaseLine & ComputedPurchaseLine & { globalDiscountInfo?: PurchaseDiscount | number }

export type EarlierReturn = SaleReturnDoc | PurchaseReturnDoc

interface Remainder extends WholeDocument {
  /** What the remaining lines come to. */
  cart: ComputedCart
  earlierReturns: EarlierReturn[]
  /** What the bill was made in: a bill and its whole return cancel out. */
  decimals: number
}

export interface FoundSale extends SaleDoc, Remainder {
  sale_items: FoundSaleLine[]
}

export interface FoundPurchase extends PurchaseDoc, Remainder {
  receiving_items: FoundPurchaseLine[]
}

export type FoundRecord = FoundSale | FoundPurchase

/** A line of either kind, for what treats them alike. */
export type AnyLine = (FoundSaleLine | FoundPurchaseLine) &
  Partial<Omit<SaleLine, keyof PurchaseLine> & Omit<FoundPurchaseLine, keyof FoundSaleLine>> & {
    /** Numbered units that can't go back any more. */
    stuckUnits?: UnitNumbers[]
    /** Of a purchased line's batch, in base units. */
    inStock?: number
  }
