import { transformSaleDoc } from '../../../src/transactions/documents/transformSaleDoc'
import type { StoredPayment } from '../../../src/transactions/documents/transDoc'
import { billDecimals } from '../../../src/transactions/money/billDecimals'
import type { Tax } from '../../../src/transactions/money/inCoins'
import type { ItemDocument } from '../../documents'
import { refuse } from '../../refusal'
import type { CallContext } from '../../restCalls'
import type { PricedLine } from '../arithmetic/saleAmounts'
import { unnamedTaxes, type TaxSlab } from '../arithmetic/taxes'
import {
  creditOf,
  newSale,
  type BillTerms,
  type CheckoutDetails,
  type OpenSale,
  type SaleLine
} from '../openSale/openSale'
import type { Documents } from '../openSale/saleLine'
import { withoutChange, type SaleDocument } from './saleDocument'
import { SALE_HEADER, SALE_LINE, splitFields } from './transactionFields'

export const storedPayments = ({ payments }: SaleDocument) => JSON.parse(payments) as StoredPayment[]

export async function findStoredSale(documents: Documents, saleId: number): Promise<SaleDocument> {
  const stored = await documents.get<SaleDocument>(`sale_${saleId}`)
  return stored && !stored.deleted ? stored : refuse('There is no such sale.')
}

type Context = Pick<CallContext, 'maindb' | 'settings'>

/** A stored sale as a cart again, to be changed and stored anew under its numbers. */
export async function reopenSale(context: Context, stored: SaleDocument): Promise<OpenSale> {
  checkUnsettled(stored)
  const sale = await storedCart(context, stored)
  const slabs = stored.sale_items.map(text => splitFields(SALE_LINE, text).slab)
  return { ...sale, lines: sale.lines.map((line, index) => ({ ...line, ...taxesInCart(line, slabs[index]) })) }
}

/** The same cart, but only to be read. It also works for a sale that can't be changed any more. */
export async function storedCart({ maindb, settings }: Context, stored: SaleDocument): Promise<OpenSale> {
  const header = splitFields(SALE_HEADER, stored.sales_info)
  const payments = storedPayments(stored)
  const lines = await Promise.all(stored.sale_items.map(text => storedLine(maindb, text)))
  const billDiscount = parsed<{ percent: number; discountMethod?: BillTerms['discountMethod'] }>(
    header.globalDiscountInfo
  )
  const customer_id = Number(header.customer_id) || undefined
  return {
    ...newSale(),
    lines,
    lastLine: Math.max(0, ...lines.map(line => line.line)),
    mode: Number(header.total) < 0 ? 'return' : 'sale',
    pProfileId: Number(header.pProfileId) || undefined,
    payments: withoutChange(payments),
    ...(billDiscount && { billDiscount: { value: billDiscount.percent, bPercent: true } }),
    bLocalTax: !stored.sale_items.some(isInterstate),
    customer_id,
    ...(header.tableNo && { table: { tableNo: header.tableNo, order_no: Number(header.order_no) } }),
    ...(header.bHomeDelivery === 'true' && { delivery: {} }),
    edited: {
      sale_id: stored.sale_id,
      num: Number(header.num),
      prefix: header.invoicePrefix,
      invoiceCheckpoint: Number(header.invoiceCheckpoint),
      details: checkoutDetails(header),
      terms: {
        roundOffMethod: header.round_off_method as BillTerms['roundOffMethod'],
        ...(billDiscount?.discountMethod && { discountMethod: billDiscount.discountMethod }),
        decimalDigits: billDecimals(transformSaleDoc({ ...stored }, 'sale'), settings.numberFormat.decimalDigits)
      },
      credit: creditOf(payments),
      debtor: customer_id
    }
  }
}

/** A sale can't be changed any more when later documents depend on it: a return, or a payment of its credit. */
function checkUnsettled(stored: SaleDocument): void {
  const { bRejected, mods = [] } = stored
  if (bRejected) refuse("This sale was rejected. It can't be changed any more.")
  if (mods.length) refuse("Goods of this sale were returned. It can't be changed any more.")
  if (storedPayments(stored).some(payment => payment.dp))
    refuse("Credit of this sale was paid since. It can't be changed any more.")
}

const checkoutDetails = (header: Record<(typeof SALE_HEADER)[number], string>): CheckoutDetails => ({
  sale_time: Number(header.sale_time),
  comment: header.comment,
  checkNo: header.checkNo,
  vehicle_phNo: header.vehicle_phNo,
  vehicleNo: header.vehicleNo,
  wcInfo: parsed(header.wcInfo),
  shippingDetails: parsed(header.shippingDetails),
  state_name: header.state_name
})

/**
 * A stored line as a line of the cart. What the bill does not hold comes from the item, which may have changed or be
 * gone. It makes no difference to the bill.
 */
async function storedLine(documents: Documents, text: string): Promise<SaleLine> {
  const fields = splitFields(SALE_LINE, text)
  const { name, category, hsn, uniqueItemCode, ItemType, stockKey, batchId, skuName, unit, expiry } = fields
  const { serialnumber, warranty, warrantyTerms } = fields
  const imeiNumbers = parsed<string[]>(fields.imeiNumbers) ?? []
  const item = await documents.get<ItemDocument>(`item_${fields.item_id}`)
  return {
    ...{ name, category, hsn, uniqueItemCode, ItemType, stockKey, batchId, skuName, unit, expiry },
    ...{ serialnumber, imeiNumbers, warranty, warrantyTerms },
    line: Number(fields.line),
    item_id: Number(fields.item_id),
    categoryId: item?.info.categoryId ?? 0,
    item_number: item?.batches[stockKey]?.barcode || item?.info.item_number || '',
    unitId: Number(fields.unitId),
    baseUnitId: Number(fields.baseUnitId),
    unitsInfo: parsed(fields.unitsInfo) ?? {},
    quantity: Number(fields.quantity_purchased),
    price: Number(fields.sellingPrice),
    bSPTaxInclusive: fields.bSPTaxInclusive === 'true',
    discount: Number(fields.discount_percent),
    discountBy: 'percent',
    taxes: parsed(fields.itemTaxList) ?? [],
    charges: parsed(fields.chargesList),
    mrp: Number(fields.mrp),
    purchasePrice: Number(fields.purchasePrice),
    bOTG: Boolean(item?.info.bOTG),
    is_serialized: Boolean(serialnumber),
    imeiCount: imeiNumbers.length,
    reorderLevel: Number(item?.info.reorderLevel) || 0
  }
}

/** A stored line lists all its taxes, that of its slab last. In a cart they follow the buyer's state and the price. */
export function taxesInCart(line: Pick<PricedLine, 'taxes'>, slabText: string): Pick<PricedLine, 'taxes' | 'slab'> {
  const taxes = unnamedTaxes(line.taxes)
  const slab = parsed<TaxSlab>(slabText)
  if (!slab) return { taxes }
  return { slab, taxes: taxes.at(-1)?.name === slab.taxName ? taxes.slice(0, -1) : taxes }
}

const isInterstate = (line: string) =>
  (parsed<Tax[]>(splitFields(SALE_LINE, line).itemTaxList) ?? []).some(({ name }) => name === 'IGST')

export const parsed = <Value>(json: string): Value | undefined => (json ? (JSON.parse(json) as Value) : undefined)
