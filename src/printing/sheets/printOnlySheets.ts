/** The documents that no screen shows. */
import { dateTimeText } from '../../common/numbers/dates'
import type { PackageDetails } from '../packageDetails'
import type { ShopOnPaper } from '../paper/shopOnPaper'
import type { PrintedExpense, PrintedSale, ReportRows, ReportSummary } from '../printRecords'
import type { ReceiptLine } from '../receipt/receiptSale'
import { chargeLines, letterhead, line, mainLine, present, quantityWithUnit, withVariant, type Sheet } from './sheet'

export function packageSheet({ data, sale_id, totalQty }: PackageDetails, shop: ShopOnPaper): Sheet {
  const row = (item: ReceiptLine) => ({
    cells: [withVariant(item), quantityWithUnit(item, shop)],
    details: present(
      item.serialnumber && line('Serial No.:', item.serialnumber),
      ...(item.imeiNumbers ?? []).map(number => number && line('IMEI:', number))
    )
  })
  return {
    ...letterhead(shop),
    title: 'Package Details',
    facts: [line('Invoice No.:', sale_id)],
    tables: [{ headings: ['Item', 'Quantity'], rows: data.map(row) }],
    totals: [mainLine('Total Quantity', shop.quantity(totalQty))]
  }
}

/** The bill that a table gets before it pays. */
export function orderBillSheet(bill: PrintedSale, shop: ShopOnPaper): Sheet {
  const { figure, price, quantity, unitFigure } = shop
  const billDiscount = bill.globalDiscountInfo?.amt
  const row = (item: ReceiptLine) => ({
    cells: [withVariant(item), unitFigure(item.price), quantity(item.quantity), figure(item.totalWithTax)]
  })
  return {
    ...letterhead(shop),
    title: 'Bill',
    subtitles: present(bill.transaction_time),
    facts: present(
      bill.tableNo && line('Table No:', bill.tableNo),
      bill.order_no && line('Order No:', bill.order_no),
      bill.customer && line('Customer:', bill.customer),
      bill.employee && line('Employee:', bill.employee)
    ),
    tables: [{ headings: ['Item', 'Price', 'Qty', 'Total'], rows: (bill.cart ?? []).map(row) }],
    totals: present(
      billDiscount && line('Discount', `-${figure(billDiscount)}`),
      ...chargeLines(bill.charges, shop),
      mainLine('Total:', price(bill.total))
    ),
    notes: Object.entries(bill.taxes ?? {}).map(([name, amount]) => `Includes ${name}: ${price(amount)}`)
  }
}

export function expenseSheet(expense: PrintedExpense, shop: ShopOnPaper): Sheet {
  return {
    ...letterhead(shop),
    title: 'Expense',
    subtitles: present(dateTimeText(expense.date, shop.settings)),
    facts: present(
      expense.id && line('Expense No.:', expense.id),
      expense.category && line('Category:', expense.category),
      expense.description && line('Description:', expense.description),
      expense.employee && line('Employee:', expense.employee)
    ),
    totals: [mainLine('Amount:', shop.price(expense.amount))]
  }
}

export function reportSheet({ headers, subtitle, summary_data = {}, title }: ReportSummary, rows: ReportRows): Sheet {
  return {
    title: title ?? 'Report',
    subtitles: present(subtitle),
    tables: [
      {
        headings: headers ? [...headers] : Object.keys(rows[0] ?? {}),
        rows: rows.map(row => ({ cells: Object.values(row).map(cellText) }))
      }
    ],
    totals: Object.entries(summary_data).map(([name, value]) => line(asWords(name), cellText(value)))
  }
}

const cellText = (value: unknown) => (typeof value === 'string' || typeof value === 'number' ? String(value) : '')

/** "deliveryCharge" reads "Delivery Charge". */
const asWords = (name: string) => name.replace(/(?<=[a-z])(?=[A-Z])/g, ' ').replace(/^./, first => first.toUpperCase())
