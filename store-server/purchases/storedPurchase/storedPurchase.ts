/** A stored purchase is printed, opened for changes or cancelled: each begins by making a cart of it again. */
import { z } from 'zod'
import { transformSaleDoc } from '../../../src/transactions/documents/transformSaleDoc'
import type { StoredPayment } from '../../../src/transactions/documents/transDoc'
import { billDecimals } from '../../../src/transactions/money/billDecimals'
import type { InventoryDocument, ItemDocument, UnitsInfo } from '../../documents'
import * as field from '../../fields'
import { stockOf } from '../../items/stock'
import { refuse } from '../../refusal'
import type { CallContext } from '../../restCalls'
import type { DiscountMethod } from '../../sales/arithmetic/billDiscount'
import type { Documents } from '../../sales/openSale/saleLine'
import { transactionTime } from '../../sales/storedSale/checkoutDetails'
import { taxesInCart, parsed } from '../../sales/storedSale/reopenSale'
import { withoutChange } from '../../sales/storedSale/saleDocument'
import { PURCHASE_HEADER, PURCHASE_LINE, splitFields } from '../../sales/storedSale/transactionFields'
import { unitsOf } from '../openPurchase/numberedUnits'
import { creditOf, type OpenPurchase, type PurchaseLine } from '../openPurchase/openPurchase'
import { purchaseAnswer } from '../openPurchase/purchaseAnswer'
import { supplierOf } from '../supplier'
import { removeUnits, undoBooking } from './bookPurchase'
import type { PurchaseDocument } from './purchaseDocument'

/** A stored purchase is named by its number or by its document's id. */
export const storedPurchaseId = z.preprocess(
  id => (typeof id === 'string' ? id.replace('receiving_', '') : id),
  field.id
)

/** As its completion answered it. The purchase in progress stays as it is. */
export async function storedReceipt(context: CallContext, receiving_id: number) {
  const { maindb, settings } = context
  const stored = await storedPurchase(maindb, receiving_id)
  const header = splitFields(PURCHASE_HEADER, stored.receivings_info)
  const payments = paymentsOf(stored).filter(({ dp }) => !dp)
  const purchase = { ...(await storedCart(context, stored)), payments }
  const supplier = await supplierOf(maindb, purchase)
  return {
    ...purchaseAnswer(purchase, settings, supplier),
    ...(header.supplier && { supplier: header.supplier, supplierGSTIN: header.GSTIN }),
    receiving_id,
    invoiceNumber: header.invoice_number,
    transaction_time: transactionTime(Number(header.receiving_time), settings),
    employee: header.employee
  }
}

export async function openStoredPurchase(context: CallContext, present: OpenPurchase, receiving_id: number) {
  // Asked again after a lost answer or a reload.
  if (present.edited?.receiving_id === receiving_id) return
  if (present.lines.length || present.payments.length)
    refuse('Another purchase is in the cart. Finish or cancel it first.')
  const { maindb, session } = context
  const purchase = await unsettledCart(context, await storedPurchase(maindb, receiving_id))
  for (const line of purchase.lines.filter(({ uniqueDetails }) => uniqueDetails.length)) {
    // Tried on a copy: the buyer learns now, not after all the work, that a unit was sold.
    const inventory = await maindb.get<InventoryDocument>(`inventory_${line.item_id}`)
    if (inventory) removeUnits(stockOf(inventory, line.stockKey), line)
  }
  session.state.purchase = purchase
}

/** Takes stock and debt back. A rejected purchase stays in the detailed report; a deleted one is in none. */
export async function cancelPurchase(
  context: CallContext,
  receiving_id: number,
  mark: { bRejected: true } | { deleted: '1' }
): Promise<void> {
  context.maindb.put({ ...(await undoPurchase(context, receiving_id)), ...mark })
}

/** Gives the document, for the caller to mark or to replace. */
export async function undoPurchase(context: CallContext, receiving_id: number) {
  const { maindb, settings, session } = context
  const stored = await storedPurchase(maindb, receiving_id)
  const undoing = { receiving_id, time: Date.now(), employee: session.user, settings }
  await undoBooking(maindb, await unsettledCart(context, stored), undoing)
  return stored
}

async function storedPurchase(documents: Documents, receiving_id: number): Promise<PurchaseDocument> {
  const stored = await documents.get<PurchaseDocument>(`receiving_${receiving_id}`)
  return stored && !stored.deleted ? stored : refuse('There is no such purchase.')
}

const paymentsOf = ({ payments }: PurchaseDocument) => JSON.parse(payments) as StoredPayment[]

/** A purchase can't be changed any more when later documents depend on it: a return, or a payment of its credit. */
async function unsettledCart(context: CallContext, stored: PurchaseDocument): Promise<OpenPurchase> {
  if (stored.bRejected) refuse("This purchase was rejected. It can't be changed any more.")
  if (stored.mods?.length) refuse("Goods of this purchase were sent back. It can't be changed any more.")
  if (paymentsOf(stored).some(({ dp }) => dp))
    refuse("Credit of this purchase was paid since. It can't be changed any more.")
  const purchase = await storedCart(context, stored)
  const slabs = stored.receiving_items.map(text => splitFields(PURCHASE_LINE, text).slab)
  const lines = purchase.lines.map((line, index) => ({ ...line, ...taxesInCart(line, slabs[index]) }))
  return { ...purchase, lines }
}

async function storedCart({ maindb, settings }: CallContext, stored: PurchaseDocument): Promise<OpenPurchase> {
  const header = splitFields(PURCHASE_HEADER, stored.receivings_info)
  const { comment, checkNo, invoice_number } = header
  const lines = await Promise.all(stored.receiving_items.map(text => storedLine(maindb, text)))
  const discount = parsed<{ method: DiscountMethod; percent: number }>(header.discount)
  const supplier_id = Number(header.supplier_id) || undefined
  const payments = withoutChange(paymentsOf(stored).filter(({ dp }) => !dp))
  return {
    lines,
    lastLine: Math.max(0, ...lines.map(({ line }) => line)),
    mode: Number(header.quantity) < 0 ? 'return' : 'receive',
    payments,
    billDiscount: discount?.percent ? { method: discount.method, value: discount.percent, bPercent: true } : undefined,
    bLocalTax: header.interState !== 'true',
    supplier_id,
    details: { comment, checkNo, invoice_number, print_after_sale: false, time: Number(header.receiving_time) },
    edited: {
      receiving_id: stored.receiving_id,
      credit: creditOf(payments),
      creditor: supplier_id,
      decimalDigits: billDecimals(transformSaleDoc({ ...stored }, 'purchase'), settings.numberFormat.decimalDigits),
      units: unitsOf({ lines })
    }
  }
}

async function storedLine(documents: Documents, text: string): Promise<PurchaseLine> {
  const fields = splitFields(PURCHASE_LINE, text)
  const { name, hsn, description, batchId, expiry, skuName, stockKey, unit } = fields
  const item = await documents.get<ItemDocument>(`item_${fields.item_id}`)
  const unitsInfo = parsed<UnitsInfo>(fields.unitsInfo) ?? {}
  const is = (flag: keyof typeof fields) => fields[flag] === 'true'
  return {
    ...{ name, hsn, description, batchId, expiry, skuName, stockKey, unit },
    line: Number(fields.line),
    item_id: Number(fields.item_id),
    attributeInfo: item?.batches[stockKey]?.attributeInfo ?? {},
    quantity: Number(fields.quantity_purchased),
    unitId: Number(fields.unitId),
    baseUnitId: Number(fields.baseUnitId),
    unitsInfo,
    knownUnits: unitsInfo,
    discount: Number(fields.discount) || 0,
    discountBy: 'percent',
    taxes: parsed(fields.itemTaxList) ?? [],
    bPPTaxInclusive: is('bPPTaxInclusive'),
    multipleUnits: Boolean(item?.info.multipleUnits),
    hasBatchNumber: is('hasBatchNumber'),
    hasExpiryDate: is('hasExpiryDate'),
    hasVariants: is('hasVariants'),
    is_serialized: is('is_serialized'),
    imeiCount: Number(fields.imeiCount) || 0,
    uniqueDetails: parsed(fields.uniqueDetails) ?? []
  }
}
