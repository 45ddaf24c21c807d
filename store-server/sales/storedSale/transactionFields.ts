/*
 * Stored transactions are flat: the header and each line are one text of fields in a fixed order, joined
 * by ";". Fields are told apart by their place alone, so nothing may be put in between. Devices read the texts by
 * `src/transactions/documents/fieldOrders.ts`: add a new field there too.
 */

export const SALE_HEADER = [
  '_id',
  'num',
  'invoicePrefix',
  'invoiceCheckpoint',
  'sale_time',
  'refBookingId',
  'checkNo',
  'wcInfo',
  'customer_id',
  'employee_id',
  'customer',
  'employee',
  'comment',
  'vehicle_phNo',
  'vehicleNo',
  'total',
  'subtotal',
  'taxes',
  'taxDetailed',
  'cost',
  'profit',
  'quantity',
  'deliveryCharge',
  'deliveryBoy',
  'bHomeDelivery',
  'pending_amount',
  'type',
  'state_name',
  'GSTIN',
  'round_off_method',
  'shippingDetails',
  'globalDiscountInfo',
  'tableNo',
  'pProfileId',
  'order_no',
  'loyaltyEarned',
  'rmPnts',
  'discount',
  't_no',
  'purchaseOrderDocId'
] as const

export const SALE_LINE = [
  'name',
  'category',
  'hsn',
  'item_id',
  'uniqueItemCode',
  'ItemType',
  'stockKey',
  'batchId',
  'skuName',
  'unit',
  'unitId',
  'baseUnitId',
  'unitsInfo',
  'line',
  'quantity_purchased',
  'discount_percent',
  'gDiscountPercent',
  'purchasePrice',
  'sellingPrice',
  'mrp',
  'item_location',
  'bSPTaxInclusive',
  'bPPTaxInclusive',
  'taxes',
  'itemTaxList',
  'slab',
  'expiry',
  'stock_name',
  'chargesList',
  'chargesTaxList',
  'warranty',
  'warrantyTerms',
  'total',
  'subTotal',
  'cost',
  'profit',
  'imeiNumbers',
  'serialnumber'
] as const

export const PURCHASE_HEADER = [
  '_id',
  'receiving_time',
  'checkNo',
  'supplier_id',
  'employee_id',
  'supplier',
  'employee',
  'comment',
  'invoice_number',
  'payment_type',
  'pending_amount',
  'total',
  'subtotal',
  'taxes',
  'taxDetailed',
  'quantity',
  'receiving_id',
  'type',
  'round_off_method',
  'amount_tendered',
  'GSTIN',
  'state_name',
  'discount',
  'interState'
] as const

export const PURCHASE_LINE = [
  'name',
  'hsn',
  'item_id',
  'batchId',
  'stockKey',
  'skuName',
  'line',
  'description',
  'quantity_purchased',
  'taxes',
  'total',
  'subTotal',
  'expiry',
  'unitId',
  'baseUnitId',
  'unitsInfo',
  'bPPTaxInclusive',
  'item_location',
  'itemTaxList',
  'slab',
  'unit',
  'hasExpiryDate',
  'is_serialized',
  'hasBatchNumber',
  'imeiCount',
  'hasVariants',
  'discount',
  'uniqueDetails'
] as const

/** Numbers and texts as they are, yes/no as "true" and "false", records as JSON; absent fields stay empty. */
type FieldValue = string | number | boolean | object | undefined

export function joinFields<Name extends string>(
  order: readonly Name[],
  fields: Partial<Record<Name, FieldValue>>
): string {
  return order.map(name => fieldText(fields[name])).join(';')
}

/** There is no way to write a ";" inside a field: a typed one becomes a comma. */
function fieldText(value: FieldValue): string {
  return (typeof value === 'object' ? JSON.stringify(value) : String(value ?? '')).replaceAll(';', ',')
}

export function splitFields<Name extends string>(order: readonly Name[], text: string): Record<Name, string> {
  const parts = text.split(';')
  return Object.fromEntries(order.map((name, index) => [name, parts[index] ?? ''])) as Record<Name, string>
}
