/** Rows of the views of stored transactions, made into records. */
import { partsOfDocumentId } from '../../common/documentId'
import type { StoredPayment, TransDoc, TransDocs, TransKind } from './transDoc'
import { FORMS, formOf, type TransactionType } from './transactionForms'
import { transformSaleDoc, type StoredTransaction } from './transformSaleDoc'

export interface TransViewRow {
  id: string
  /** The JSON text of a RowValue. */
  value?: unknown
  /** Of a query with documents. */
  doc?: object
}

type RowValue = [
  /** JSON: the number, under the name that its kind has for it. `bCredit`: a payment that was made later. */
  id: string,
  /** Flat; of a later payment JSON. */
  header: string,
  /** JSON: the list of flat lines. */
  lines: string,
  /** JSON; of a later payment the list itself. */
  payments: string | StoredPayment[],
  isReturned: unknown,
  isRejected: unknown
]

/** In the order of the rows. Rejected transactions are left out, except for detailed reports. */
export function parseTransDocs<Kind extends TransKind>(
  rows: TransViewRow[],
  isDetailRep: boolean | undefined,
  kind: Kind,
  withoutLines = false
): TransDocs[Kind][] {
  const parse = (row: TransViewRow) =>
    row.doc ? fromDocument(row.doc, withoutLines) : fromValue(row.value as string, kind, withoutLines)
  return rows.flatMap(row => {
    if (!isRejected(row)) return parse(row)
    // A damaged transaction is rejected so that it is out of the way: it must not fail the query.
    try {
      return isDetailRep ? parse(row) : []
    } catch {
      return []
    }
  }) as TransDocs[Kind][]
}

const isRejected = ({ doc, value }: TransViewRow) =>
  Boolean(doc ? (doc as StoredTransaction).bRejected : (JSON.parse(value as string) as RowValue)[5])

function fromDocument(doc: object, withoutLines: boolean): TransDoc | [] {
  const stored = doc as StoredTransaction
  const form = FORMS[partsOfDocumentId(stored._id as string).type as TransactionType]
  if (!stored[form.header]) return []
  const marks = {
    bReturned: Array.isArray(stored.mods) && stored.mods.length > 0,
    bRejected: Boolean(stored.bRejected)
  }
  return transformSaleDoc(Object.assign(stored, marks), form.kind, withoutLines)
}

function fromValue(value: string, kind: TransKind, withoutLines: boolean): TransDoc | [] {
  const [idText, header, lines, payments, isReturned, bRejected] = JSON.parse(value) as RowValue
  const { bCredit, ...id } = JSON.parse(idText) as Record<string, unknown>
  const form = formOf(kind, 'id' in id)
  const marks = { ...id, payments, bReturned: Boolean(isReturned), bRejected: Boolean(bRejected) }
  if (bCredit) return { ...marks, [form.header]: JSON.parse(header) as object, [form.lines]: [] } as unknown as TransDoc
  if (!header) return []
  return transformSaleDoc(
    { ...marks, [form.header]: header, [form.lines]: JSON.parse(lines) as string[] },
    kind,
    withoutLines
  )
}
