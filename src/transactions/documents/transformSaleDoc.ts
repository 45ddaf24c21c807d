import { readStored } from './readFields'
import { formOf } from './transactionForms'
import type { StoredPayment, TransDocs, TransKind, WholeDocument } from './transDoc'

/** A transaction as it is stored: header and lines are flat texts, the payments JSON. */
export type StoredTransaction = Record<string, unknown>

/** Puts records in place of the texts, in the document itself. Throws when it lacks one of them. */
export function transformSaleDoc<Kind extends TransKind>(
  doc: object,
  kind: Kind,
  withoutLines = false
): TransDocs[Kind] & WholeDocument {
  const stored = doc as StoredTransaction
  const form = formOf(kind, 'info' in stored)
  const header = readStored(form.headerFields, stored[form.header])
  const lines = withoutLines ? [] : (stored[form.lines] as unknown[]).map(line => readStored(form.lineFields, line))
  return Object.assign(stored, {
    [form.header]: header,
    [form.lines]: lines,
    payments: paymentsOf(stored),
    _id: header._id || stored._id
  }) as unknown as TransDocs[Kind] & WholeDocument
}

/** A JSON text; of newer returns, whose header is a record too, the list itself. */
export const paymentsOf = ({ payments }: StoredTransaction) =>
  (Array.isArray(payments) ? payments : JSON.parse(payments as string)) as StoredPayment[]
