/** The stored form of a return: its bill's header and lines, with the figures of what came back. */
import type { Rate, TaxAmounts } from '../../src/transactions/documents/fieldOrders'
import type { StoredPayment } from '../../src/transactions/documents/transDoc'
import { FORMS } from '../../src/transactions/documents/transactionForms'
import type { EmployeeDocument } from '../documents'
import { roundStock } from '../items/stock'
import { taxBreakups } from '../sales/arithmetic/breakups'
import { sum, type Round } from '../sales/arithmetic/rounding'
import { employeeName } from '../sales/storedSale/saleDocument'
import type { LineMoney, ReturnedLine } from './returnedLines'
import { joined, type BillSide, type StoredBill, type TransactionDocument } from './storedBill'

export interface StoredReturn {
  id: number
  parentId: number
  prefix: string
  time: number
  employee: Pick<EmployeeDocument, 'name' | 'first_name' | 'last_name'>
  comment: string
  total: number
  payments: StoredPayment[]
  lines: ReturnedLine[]
}

/** What was true of the bill's own checkout only. */
const NOT_INHERITED = { checkNo: '', pending_amount: 0, deliveryCharge: 0, rmPnts: 0, amount_tendered: 0 }

export function returnDocument(
  bill: StoredBill,
  side: BillSide,
  made: StoredReturn,
  round: Round
): TransactionDocument {
  const { id, parentId, time, employee, comment, total, payments, lines } = made
  const { headerFields, lineFields } = FORMS[side.returnType]
  const _id = `${side.returnType}_${id}`
  const info = joined(headerFields, {
    ...bill.header,
    ...NOT_INHERITED,
    ...sumsOf(lines, round),
    ...{ _id, id, num: id, invoicePrefix: made.prefix, parentId, time, comment, total },
    employee_id: employee.name,
    employee: employeeName(employee),
    payment_type: payments.map(({ payment_type }) => payment_type).join(', '),
    // A purchase's discount is a rule for its lines; a sale's is an amount, of the whole sale.
    ...(side.kind === 'sale' && { discount: addUp(lines, money => money.discountAmt, round) })
  })
  const items = lines.map(({ fields, money }) => joined(lineFields, { ...fields, ...rounded(money, round) }))
  return { _id, id, info, items, payments: JSON.stringify(payments) }
}

const addUp = (lines: ReturnedLine[], amount: (money: LineMoney) => number | undefined, round: Round) =>
  sum(
    lines.map(({ money }) => amount(money) ?? 0),
    round
  )

function sumsOf(lines: ReturnedLine[], round: Round) {
  const taxNames = new Set(lines.flatMap(({ money }) => Object.keys(money.taxes)))
  return {
    subtotal: addUp(lines, money => money.subTotal, round),
    cost: addUp(lines, money => money.cost, round),
    profit: addUp(lines, money => money.profit, round),
    taxes: Object.fromEntries([...taxNames].map(name => [name, addUp(lines, money => money.taxes[name], round)])),
    taxDetailed: taxBreakups(lines.map(taxedLine), round).taxDetailed,
    quantity: roundStock(lines.reduce((count, { fields }) => count + Number(fields.quantity_purchased), 0))
  }
}

function taxedLine({ fields, money }: ReturnedLine) {
  const rates = Object.values(JSON.parse(fields.itemTaxList || '[]') as Rate[])
  const taxes = rates.map(({ name = '', percent }) => ({
    name,
    percent: Number(percent),
    amount: money.taxes[name] ?? 0
  }))
  return { hsn: '', taxable: money.subTotal, total: money.total, taxes }
}

function rounded({ total, subTotal, cost = 0, profit = 0, taxes }: LineMoney, round: Round) {
  const each = (amounts: TaxAmounts) =>
    Object.fromEntries(Object.entries(amounts).map(([name, one]) => [name, round(one)]))
  return { ...each({ total, subTotal, cost, profit }), taxes: each(taxes) }
}
