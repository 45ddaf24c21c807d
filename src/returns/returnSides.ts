/** All that differs between taking back a sale and sending back a purchase. */
import type { Services } from '../core/services'
import { CUSTOMERS, SUPPLIERS } from '../credit/creditSides'
import { fullName, supplierName } from '../people/fullName'
import type { AnyLine, FoundPurchase, FoundRecord, FoundSale } from '../return-lookup/foundRecords'
import type { ReturnPerson } from '../return-lookup/returnDataClass'
import { billOf } from '../transactions/documents/bill'
import type { UnitNumbers } from '../transactions/documents/fieldOrders'
import type { TransKind } from '../transactions/documents/transDoc'
import type { SettledBill } from '../transactions/money/settlement'

export type ReturnType = 'sales' | 'purchase'

export interface ReturnSide {
  kind: TransKind
  /** The payment type that gives credit back. */
  credit: string
  /** Begins the message for a number that is not found. */
  typeWord: string
  limitWord: string
  /** Stands before the numbers of units that can't go back. */
  stuckText: string
  person: string
  nameOf(person?: ReturnPerson): string
  placeholder: string
  /** Which number finds the bill. */
  emptyText: string
  quantityLabel: string
  priceLabel: string
  amountLabel: string
  /** For a return that is booked twice: no screen takes one back, but its opposite can be entered. */
  remedy: string
  personById(services: Services, id: number | string): ReturnPerson | undefined
  send(services: Services, request: object): Promise<unknown>
}

export const RETURN_SIDES: Record<ReturnType, ReturnSide> = {
  sales: {
    kind: 'sale',
    credit: CUSTOMERS.credit,
    typeWord: 'sales',
    limitWord: 'sold',
    stuckText: 'In stock again:',
    person: 'Customer',
    nameOf: fullName,
    placeholder: 'Enter Sale ID',
    emptyText: 'Type the number that stands on the bill, and press Enter.',
    quantityLabel: 'Sold qty:',
    priceLabel: 'Selling price:',
    amountLabel: 'Payable Amt: ',
    remedy:
      'Refund it once. To put the books right, enter a sale of the same goods to this customer, at the same price and paid as the refund was. Take no money for it.',
    personById: (services, id) => services.customerDataSvc.getCustomerById(id),
    send: (services, request) => services.salesServerApis.completeReturn(request)
  },
  purchase: {
    kind: 'purchase',
    credit: SUPPLIERS.credit,
    typeWord: 'Purchase',
    limitWord: 'purchased',
    stuckText: 'Not in stock any more:',
    person: 'Supplier',
    nameOf: supplierName,
    placeholder: 'Enter Purchase ID',
    emptyText: 'Type the Transaction Id of the purchase invoice, and press Enter.',
    quantityLabel: 'Purchased qty:',
    priceLabel: 'Purchase price:',
    amountLabel: 'Recivable Amount: ',
    remedy:
      'Send the goods back once. To put the books right, enter a purchase of the same goods from this supplier, at the same price and paid as the refund was. Pay no money for it.',
    personById: (services, id) => services.supplierDataSvc.getSupplierById(id),
    send: (services, request) => services.receivingsServerApis.completeReturn(request)
  }
}

export const isSale = (found: FoundRecord): found is FoundSale => 'sales_info' in found

export const linesOf = (found?: FoundRecord): AnyLine[] =>
  !found ? [] : isSale(found) ? found.sale_items : found.receiving_items

export const settledBill = (found: FoundRecord): SettledBill => ({
  ...billOf(found),
  returns: found.earlierReturns.map(billOf)
})

export const personIdOf = (found: FoundRecord): number =>
  isSale(found) ? found.sales_info.customer_id : supplierIdOf(found)

/** Older purchases name their supplier in `status` only. */
function supplierIdOf({ receivings_info, status }: FoundPurchase): number {
  const [documentId = ''] = Object.keys((status as { suppliers?: object } | undefined)?.suppliers ?? {})
  return receivings_info.supplier_id || Number(documentId.split('_')[1])
}

export const unitOf = (line: AnyLine) => line.unitsInfo[line.unitId ?? '']

/** What was paid for one of the line's unit, before discounts. */
export const paidPrice = (line: AnyLine): number => line.sellingPrice ?? unitOf(line).purchasePrice

/** A purchase shows its discount on the bill apart, a sale in its lines. */
export function lineTotal({ computations }: AnyLine): number | undefined {
  return computations && 'totWithTaxNoGD' in computations ? computations.totWithTaxNoGD : computations?.totalWithTax
}

export const discountPercent = (line: AnyLine): number => Number(line.discount) || line.discount_percent || 0

/** Of each unit its serial number, or else its first IMEI number. */
export const numbersOf = (units: UnitNumbers[] = []): string =>
  units.map(({ serialnumber, imeiNumbers = [] }) => serialnumber || imeiNumbers[0]).join(', ')
