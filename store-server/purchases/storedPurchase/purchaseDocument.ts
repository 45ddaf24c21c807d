import { supplierName } from '../../../src/people/fullName'
import type { EmployeeDocument, PersonDocument, StoredDocument } from '../../documents'
import { atPaidPrice } from '../../../src/catalogue/atPaidPrice'
import type { Round } from '../../../src/common/numbers/rounding'
import { taxBreakups, withTotal } from '../../../src/transactions/money/breakups'
import { discountPercent, type LineAmounts } from '../../sales/arithmetic/saleAmounts'
import { paidOf } from '../../sales/openSale/payments'
import { employeeName, withChange } from '../../sales/storedSale/saleDocument'
import { joinFields, PURCHASE_HEADER, PURCHASE_LINE } from '../../sales/storedSale/transactionFields'
import type { SettingsDocument } from '../../settings/defaultSettings'
import { creditOf, type OpenPurchase, type PurchaseLine } from '../openPurchase/openPurchase'
import { amountsOf, lineRounding, paymentTypesOf, pricedLine, quantityOf } from '../openPurchase/purchaseAnswer'

export interface PurchaseDocument extends StoredDocument {
  receiving_id: number
  receivings_info: string
  receiving_items: string[]
  /** The list of payments as JSON. */
  payments: string
  /** By the id of the supplier's document. */
  status: { suppliers: Record<string, true> }
  /** Numbers of the returns made against the purchase. */
  mods?: number[]
  /** Cancelled: counts in no total. */
  bRejected?: boolean
}

export interface Receiving {
  receiving_id: number
  /** In ms. */
  time: number
  employee: Pick<EmployeeDocument, 'name' | 'first_name' | 'last_name'>
  supplier?: PersonDocument
  settings: SettingsDocument
}

/** The stored form of a purchase that is booked: its lines know their batches. */
export function purchaseDocument(purchase: OpenPurchase, receiving: Receiving): PurchaseDocument {
  const { receiving_id, time, employee, supplier, settings } = receiving
  const { billDiscount, payments } = purchase
  const _id = `receiving_${receiving_id}`
  const round = lineRounding(purchase, settings)
  const amounts = amountsOf(purchase, settings)
  const { taxes, taxDetailed } = taxBreakups(amounts.lines, round)
  return {
    _id,
    receiving_id,
    receivings_info: joinFields(PURCHASE_HEADER, {
      ...purchase.details,
      _id,
      receiving_id,
      receiving_time: time,
      supplier_id: supplier?.person_id,
      supplier: supplier && supplierName(supplier),
      GSTIN: supplier?.gstin_number,
      state_name: supplier?.state_name,
      interState: !purchase.bLocalTax,
      employee_id: employee.name,
      employee: employeeName(employee),
      payment_type: paymentTypesOf(purchase),
      amount_tendered: paidOf(payments, round),
      pending_amount: creditOf(payments),
      total: amounts.total,
      subtotal: amounts.taxable,
      taxes: withTotal(taxes, round),
      taxDetailed,
      quantity: quantityOf(purchase),
      round_off_method: 'none',
      discount: billDiscount
        ? { method: billDiscount.method, percent: amounts.billDiscountPercent, amount: amounts.billDiscount }
        : 0
    }),
    receiving_items: purchase.lines.map((line, index) => lineText(line, amounts.lines[index], round)),
    payments: JSON.stringify(withChange(payments, amounts.total, round)),
    status: { suppliers: supplier ? { [supplier._id]: true } : {} }
  }
}

function lineText(line: PurchaseLine, amounts: LineAmounts, round: Round): string {
  return joinFields(PURCHASE_LINE, {
    ...line,
    quantity_purchased: line.quantity,
    unitsInfo: atPaidPrice(line),
    discount: discountPercent(pricedLine(line)),
    taxes: withTotal(Object.fromEntries(amounts.taxes.map(tax => [tax.name, tax.amount])), round),
    itemTaxList: amounts.taxes.map(({ name, percent }) => ({ name, percent })),
    total: amounts.total,
    subTotal: amounts.taxable
  })
}
