/** How graphs and summaries put transactions into groups, and what each adds to its group. */
import type { Bill, BillLine } from '../../transactions/documents/bill'
import { entriesOf } from '../../transactions/documents/fieldKinds'
import { percentOf, totalPercent } from '../../transactions/money/rates'
import { keptOf } from '../../transactions/money/settlement'
import { mapInSlices } from './inSlices'
import { amount, firstAndLastName, GST_NAMES, isOfPredecessor, sellerOf, type Needs, type Run } from './reportRun'

const noSums = () => ({ quantity: 0, subtotal: 0, total: 0, tax: 0, cost: 0, profit: 0, deliveryCharge: 0 })

export type Sums = ReturnType<typeof noSums>

export interface Group extends Sums {
  label: string
  /** Of lines or payments. */
  count: number
  /** Items: their first line, and their GST by name. Taxes: the rate. */
  firstLine?: BillLine
  taxes?: Record<string, number>
  percent?: number | string
}

interface Tally {
  groups: Group[]
  totals: Sums
}

interface Counting {
  run: Run
  weight: number
  /** Made when its key is first met. */
  group(key: string | number, label?: string): Group
  /** What counts in the totals besides, or instead of, the groups. */
  totals: Sums
}

export interface Grouping extends Needs {
  add(bill: Bill, counting: Counting): void
  /** The groups overlap or count something else: `add` keeps the totals itself. */
  keepsTotals?: true
}

export async function tally(grouping: Grouping, run: Run): Promise<Tally> {
  // A record lists keys that are whole numbers first, by size, and the others as they came: the order of all reports.
  const byKey = Object.create(null) as Record<string, Group>
  const group: Counting['group'] = (key, label) =>
    (byKey[key] ??= { label: label ?? String(key), count: 0, ...noSums() })
  const totals = noSums()
  await run.forEachBill(grouping, bill => {
    const weight = run.weightOf(bill)
    if (weight) grouping.add(bill, { run, weight, group, totals })
  })
  const groups = Object.values(byKey)
  if (!grouping.keepsTotals) {
    const names = Object.keys(totals) as (keyof Sums)[]
    await mapInSlices(groups, sums => names.forEach(name => (totals[name] += sums[name])))
  }
  return { groups, totals }
}

/** Each figure is rounded as the bill showed it, then weighed. */
function addHeader(sums: Sums, { header }: Bill, { run: { round }, weight }: Counting, totalMethod?: string): void {
  sums.quantity += amount(header.quantity) * weight
  sums.subtotal += round(header.subtotal) * weight
  sums.total += round(header.total, totalMethod) * weight
  sums.tax += round(header.taxes?.Total) * weight
  sums.cost += round(header.cost) * weight
  sums.profit += round(header.profit) * weight
  sums.deliveryCharge += amount(header.deliveryCharge)
}

function addLine(sums: Sums, line: BillLine, weight: number): void {
  sums.quantity += amount(line.quantity_purchased) * weight
  sums.subtotal += amount(line.subTotal) * weight
  sums.total += amount(line.total) * weight
  sums.tax += amount(line.taxes?.Total) * weight
  sums.cost += amount(line.cost) * weight
  sums.profit += amount(line.profit) * weight
}

/** Bills without a group are in no total either. */
const ofHeaders = (groupOf: (bill: Bill, counting: Counting) => Group | undefined): Grouping => ({
  kind: 'sale',
  withoutLines: true,
  add(bill, counting) {
    const group = groupOf(bill, counting)
    if (group) addHeader(group, bill, counting, bill.header.round_off_method)
  }
})

const ofLines = (groupOf: (line: BillLine, counting: Counting) => Group | undefined): Grouping => ({
  kind: 'sale',
  add({ lines }, counting) {
    for (const line of lines) {
      const group = groupOf(line, counting)
      if (!group) continue
      group.count += counting.weight
      addLine(group, line, counting.weight)
    }
  }
})

export const byDay = ofHeaders(({ time }, { run, group }) => (run.day(time) ? group(run.day(time)) : undefined))

export const byCustomer: Grouping = {
  ...ofHeaders(({ header: { customer_id } }, { run, group }) => {
    const customer = customer_id ? run.customer(customer_id) : undefined
    return customer && group(customer_id!, customer.company_name || firstAndLastName(customer))
  }),
  needsCustomers: true
}

export const byEmployee = ofHeaders((bill, { run, group }) => {
  const { employee, employee_id } = bill.header
  if (!employee_id) return undefined
  return group(isOfPredecessor(bill, run) ? `${employee_id} ${employee}` : employee_id, sellerOf(bill, run))
})

export const bySupplier: Grouping = {
  ...ofHeaders(({ header: { supplier_id, supplier } }, { group }) =>
    supplier_id ? group(supplier_id, supplier) : undefined
  ),
  kind: 'purchase'
}

export const byCategory = ofLines(({ category = '' }, { group }) => group(category))

export const byDiscount = ofLines(({ discount_percent: percent }, { group }) =>
  percent ? group(percent, `${percent}%`) : undefined
)

export const byItem = (key: 'name' | 'hsn') =>
  ofLines((line, { group, weight }) => {
    const item = group(line[key] ?? '')
    item.firstLine ??= { hsn: line.hsn, itemTaxList: line.itemTaxList }
    const taxes = (item.taxes ??= {})
    for (const name of GST_NAMES) taxes[name] = amount(taxes[name]) + amount(line.taxes?.[name]) * weight
    return item
  })

export const byPaymentType: Grouping = {
  kind: 'sale',
  withoutLines: true,
  bCreditPayment: true,
  keepsTotals: true,
  add(bill, counting) {
    // A later payment comes as a record without a document of its own, and not with its sale.
    if (bill.doc._id) addHeader(counting.totals, bill, counting)
    for (const payment of bill.payments) {
      if (payment.dp) continue
      const type = counting.group(payment.payment_type)
      type.count++
      type.total += keptOf(payment) * counting.weight
    }
  }
}

/** A line with two taxes is in two groups, and once in the totals. */
export const byTaxRate: Grouping = {
  kind: 'sale',
  keepsTotals: true,
  add({ header, lines }, { group, totals, weight }) {
    const touched = new Set<Group>()
    for (const line of lines) {
      for (const { name, percent, quantity, taxable } of taxedAmounts(line)) {
        const rate = group(`${name}-${percent}%`)
        const tax = percentOf(amount(percent), taxable * weight)
        rate.percent = percent
        rate.quantity += quantity * weight
        rate.subtotal += taxable * weight
        rate.tax += tax
        totals.tax += tax
        touched.add(rate)
      }
      totals.subtotal += amount(line.subTotal) * weight
      totals.cost += amount(line.cost) * weight
      totals.profit += amount(line.profit) * weight
    }
    for (const sums of [...touched, totals]) sums.deliveryCharge += amount(header.deliveryCharge)
    totals.total = totals.subtotal + totals.tax + totals.deliveryCharge
  }
}

/** A line's subtotal holds its charges, which have taxes of their own or none. */
function taxedAmounts({ chargesList, chargesTaxList, itemTaxList, quantity_purchased, subTotal }: BillLine) {
  const goods = amount(subTotal) / (1 + percentOf(totalPercent(chargesList), 1))
  const charges = amount(subTotal) - goods
  return [
    ...entriesOf(itemTaxList).map(tax => ({ ...tax, taxable: goods, quantity: amount(quantity_purchased) })),
    ...entriesOf(charges ? chargesTaxList : []).map(tax => ({ ...tax, taxable: charges, quantity: 0 }))
  ]
}
