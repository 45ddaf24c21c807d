/**
 * What all builders share. A builder is a function from parameters and a source to a result; it knows no
 * service, so the store server runs the same ones. It sums page by page: a year of sales fits in no memory.
 */
import dayjs from 'dayjs'
import { dateText } from '../../common/numbers/dates'
import { moneyDecimals } from '../../common/numbers/decimals'
import { currencyText } from '../../common/numbers/money'
import { roundOff } from '../../common/numbers/rounding'
import type { SettingsDocument } from '../../settings/settingsDocument'
import { billOf, type Bill } from '../../transactions/documents/bill'
import type { TransDoc, TransKind } from '../../transactions/documents/transDoc'
import { instantOf } from '../../transactions/reportDates'
import type { RepoStruct } from './reportRecords'

export interface Names {
  first_name?: string
  last_name?: string
  company_name?: string
}

export interface EmployeeNames extends Names {
  since?: number
}

/** What a builder needs of the stored transactions. */
export interface Needs {
  kind: TransKind
  withoutLines?: boolean
  /** With a record for each payment that was made later, at its own time. */
  bCreditPayment?: boolean
  /** Transactions of customers whom the source doesn't know are left out, so it must know all. */
  needsCustomers?: true
}

export interface ReportSource {
  settings: SettingsDocument
  /** The transactions that the parameters ask for, in the order of time. */
  pages(parameters: RepoStruct, needs: Needs): AsyncIterable<TransDoc[]>
  /** Nothing for those whom the shop no longer has. */
  customer(id: number | string): Names | undefined
  employee(userName: string): EmployeeNames | undefined
  /** Of the shop's taxes. */
  taxNames: string[]
  /** 0 for a person who can't be read. */
  creditBalance(documentId: string): Promise<number>
}

export type Builder<Result> = (parameters: RepoStruct, source: ReportSource) => Promise<Result>

/** One run of one builder. */
export interface Run extends ReportSource {
  parameters: RepoStruct
  /** To the shop's decimals, at least two, or by a document's own method. What is no number gives 0. */
  round(value: number | undefined, method?: string): number
  money(value: number): string
  day(time: number): string
  /** Returns take off, unless the report is of returns alone. Rejected ones count nothing. */
  weightOf(bill: Bill): number
  forEachBill(needs: Needs, visit: (bill: Bill) => void): Promise<void>
  head: { start: string; end: string; export_excel: string }
  subtitle: string
}

export function startRun(parameters: RepoStruct, source: ReportSource): Run {
  const { settings } = source
  const digits = moneyDecimals(settings.numberFormat?.decimalDigits)
  const { employee, sale_type = 'all', export_excel = '0' } = parameters
  const isOfReturns = /returns/i.test(sale_type)
  const [start, end] = [parameters.start_date, parameters.end_date].map(date => dateText(instantOf(date), settings))

  /** The views of payments and of credits list both kinds, whatever was asked. */
  const isOfAskedKind = ({ isReturn }: Bill, { kind }: Needs) =>
    isReturn ? sale_type !== (kind === 'sale' ? 'sales' : 'purchases') : !isOfReturns

  /**
   * The range of keys for the employee "till" also holds the bills of an employee "till-1", so each bill is checked
   * again.
   */
  const isOfAskedEmployee = (bill: Bill) =>
    !employee?.name || (bill.header.employee_id === employee.name && !isOfPredecessor(bill, source))

  return {
    ...source,
    parameters,
    round: (value, method) => (value ? roundOff(value, method, digits) : 0),
    money: value => currencyText(value, settings),
    day: dayTexts(settings),
    weightOf: ({ doc, isReturn }) => (doc.bRejected ? 0 : isReturn && !isOfReturns ? -1 : 1),
    async forEachBill(needs, visit) {
      for await (const page of source.pages(parameters, needs)) {
        for (const bill of page.map(billOf)) if (isOfAskedKind(bill, needs) && isOfAskedEmployee(bill)) visit(bill)
      }
    },
    head: { start, end, export_excel },
    subtitle: `${start}-${end}`
  }
}

/** A new employee may have the user name of one who has left. Bills name the person who made them. */
export function isOfPredecessor({ header, time }: Bill, source: Pick<ReportSource, 'employee'>): boolean {
  const employee = source.employee(header.employee_id ?? '')
  return Number(employee?.since) > time && header.employee !== firstAndLastName(employee)
}

/** By the present name, or as the bill says for those who have left. */
export function sellerOf(bill: Bill, source: Pick<ReportSource, 'employee'>): string {
  const { employee = '', employee_id = '' } = bill.header
  const present = isOfPredecessor(bill, source) ? undefined : source.employee(employee_id)
  return (present?.first_name ? firstAndLastName(present) : employee) || employee_id
}

/** Transactions come in the order of time, and formatting a date takes longer than summing a sale. */
function dayTexts(settings: SettingsDocument): (time: number) => string {
  let day = { first: 0, last: -1, text: '' }
  return time => {
    if (!(time >= day.first && time <= day.last)) {
      const moment = dayjs(time)
      day = { first: +moment.startOf('day'), last: +moment.endOf('day'), text: dateText(time || undefined, settings) }
    }
    return day.text
  }
}

/** Amounts may be stored as texts, or not at all. */
export const amount = (value: unknown) => Number(value) || 0

export const firstAndLastName = ({ first_name = '', last_name = '' }: Names = {}) => `${first_name} ${last_name}`.trim()

export const GST_NAMES = ['CGST', 'SGST', 'IGST', 'CESS']
