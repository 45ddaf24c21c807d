/** The stored form of a return: its bill's header and lines, with the figures of what came back. */
import type { StoredPayment } from '../../src/transactions/documents/transDoc'
import { FORMS } from '../../src/transactions/documents/transactionForms'
import { taxBreakups, withTotal } from '../../src/transactions/money/breakups'
import { inCoins } from '../../src/transactions/money/inCoins'
import type { EmployeeDocument } from '../documents'
import { roundFinely, roundTo, sum } from '../../src/common/numbers/rounding'
import { earnings, employeeName } from '../sales/storedSale/saleDocument'
import type { ReturnedLine } from './returnedLines'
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

/** These fields belong to the checkout of the bill. A return does not take them over. */
const NOT_INHERITED = { checkNo: '', pending_amount: 0, deliveryCharge: 0, rmPnts: 0, amount_tendered: 0 }

export function returnDocument(
  bill: StoredBill,
  side: BillSide,
  made: StoredReturn,
  decimalDigits: number
): TransactionDocument {
  const { id, parentId, time, employee, comment, total, payments, lines } = made
  const { headerFields, lineFields } = FORMS[side.returnType]
  const _id = `${side.returnType}_${id}`
  const figures = figuresOf(lines, decimalDigits)
  const info = joined(headerFields, {
    ...bill.header,
    ...NOT_INHERITED,
    ...figures.header,
    ...{ _id, id, num: id, invoicePrefix: made.prefix, parentId, time, comment, total },
    employee_id: employee.name,
    employee: employeeName(employee),
    payment_type: payments.map(({ payment_type }) => payment_type).join(', '),
    // A purchase's discount is a rule for its lines; a sale's is an amount, of the whole sale.
    ...(side.kind === 'sale' && { discount: figures.discount })
  })
  const items = lines.map(({ fields }, index) => joined(lineFields, { ...fields, ...figures.lines[index] }))
  return { _id, id, info, items, payments: JSON.stringify(payments) }
}

/** Rounded as a bill's are, so that a bill and its whole return cancel out in every report. */
function figuresOf(returned: ReturnedLine[], decimalDigits: number) {
  const round = roundTo(decimalDigits)
  const money = returned.map(line => line.money)
  const coined = inCoins(money, decimalDigits)
  const lines = coined.map((line, index) => ({
    ...earnings(money[index].cost ?? 0, line, line.charges, round),
    ...(money[index].cost === undefined && { profit: 0 }),
    taxes: withTotal(Object.fromEntries(line.taxes.map(tax => [tax.name, tax.amount])), round)
  }))
  const addUp = <Line>(all: Line[], amount: (line: Line) => number) => sum(all.map(amount), round)
  const { taxes, taxDetailed } = taxBreakups(coined, round)
  const header = {
    subtotal: addUp(lines, line => line.subTotal),
    cost: addUp(lines, line => line.cost),
    profit: addUp(lines, line => line.profit),
    taxes: withTotal(taxes, round),
    taxDetailed,
    quantity: roundFinely(returned.reduce((count, { fields }) => count + Number(fields.quantity_purchased), 0))
  }
  return { header, lines, discount: addUp(money, line => line.discountAmt) }
}
