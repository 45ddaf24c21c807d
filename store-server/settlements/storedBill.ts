/**
 * A stored sale or purchase with all that has happened to it since. Returns and later payments
 * work alike on both; what differs are names, which the server and the devices agree on.
 */
import { CUSTOMERS, SUPPLIERS } from '../../src/credit/creditSides'
import { moneyTypes } from '../../src/transactions/documents/creditPayments'
import type { StoredPayment } from '../../src/transactions/documents/transDoc'
import { FORMS, type TransactionForm } from '../../src/transactions/documents/transactionForms'
import type { PersonDocument, StoredDocument } from '../documents'
import { refuse } from '../refusal'
import { roundFinely } from '../../src/common/numbers/rounding'
import type { Books } from '../sales/storedSale/bookSale'
import type { SettingsDocument } from '../settings/defaultSettings'
import { joinFields, splitFields } from '../sales/storedSale/transactionFields'

export const SALES = {
  ...CUSTOMERS,
  type: 'sale',
  laterPayment: 'saleCredit'
} as const

export const PURCHASES = {
  ...SUPPLIERS,
  type: 'receiving',
  laterPayment: 'receivingCredit'
} as const

export type BillSide = typeof SALES | typeof PURCHASES

/** A header or a line, each field as the text that is stored. */
export type Fields = Record<string, string>

export interface TransactionDocument extends StoredDocument {
  payments: string
  mods?: number[]
  bRejected?: boolean
  [headerOrLines: string]: unknown
}

export interface Transaction {
  document: TransactionDocument
  header: Fields
  lines: Fields[]
  payments: StoredPayment[]
}

export interface StoredBill extends Transaction {
  /** Without the rejected ones. */
  returns: Transaction[]
}

export async function storedBill(books: Books, side: BillSide, id: number): Promise<StoredBill> {
  const document = await books.get<TransactionDocument>(`${side.type}_${id}`)
  if (!document || document.deleted) refuse(`There is no such ${side.kind}.`)
  if (document.bRejected) refuse(`This ${side.kind} was rejected.`)
  const returns = await Promise.all(
    (document.mods ?? []).map(number => books.get<TransactionDocument>(`${side.returnType}_${number}`))
  )
  return {
    ...transactionOf(document, FORMS[side.type]),
    returns: returns.flatMap(one => (one && !one.bRejected ? transactionOf(one, FORMS[side.returnType]) : []))
  }
}

export function transactionOf(document: TransactionDocument, form: TransactionForm): Transaction {
  return {
    document,
    header: splitFields(Object.keys(form.headerFields), document[form.header] as string),
    lines: (document[form.lines] as string[]).map(line => splitFields(Object.keys(form.lineFields), line)),
    payments: JSON.parse(document.payments) as StoredPayment[]
  }
}

export const joined = (order: object, fields: Record<string, string | number | object | undefined>) =>
  joinFields(Object.keys(order), fields)

/** For refunds and debts: the till checks what it is given by a list of its own. */
export function checkPaymentTypes(payments: readonly StoredPayment[], settings: SettingsDocument): void {
  const unknown = payments.find(({ payment_type }) => !moneyTypes(settings).includes(payment_type))
  if (unknown) refuse(`"${unknown.payment_type}" is no payment type of this shop.`)
}

export async function lowerBalance(books: Books, personId: string, amount: number): Promise<void> {
  const person = amount ? await books.get<PersonDocument>(personId) : undefined
  if (!person) return
  person.credit_balance = roundFinely((Number(person.credit_balance) || 0) - amount)
  books.put(person)
}
