/** A sale or purchase from before the day for one job alone, with a person of its own: no other job touches either. */
import { FORMS } from '../../../src/transactions/documents/transactionForms'
import type { PersonDocument } from '../../../store-server/documents'
import {
  joined,
  transactionOf,
  type BillSide,
  type Fields,
  type TransactionDocument
} from '../../../store-server/settlements/storedBill'
import { ofType, type StoredDocument } from '../kindOfWrite'
import { oneOf, type Random } from '../plan'

export interface EarlierBill {
  /** Of the document, and of a sale's invoice. */
  number: number
  total: number
  /** Finds its person, and nobody else. */
  phone: string
  /** Of its only line: 2 or more. */
  quantity: number
}

const FIRST_PHONE = 7_000_000_000

/** Gives what adds one more to the documents: one line of one of the shop's bills. */
export function earlierBills(
  side: BillSide,
  documents: StoredDocument[],
  random: Random
): (isOnCredit: boolean) => EarlierBill {
  const form = FORMS[side.type]
  const bills = () => ofType<TransactionDocument>(documents, side.type)
  const [someone] = ofType<PersonDocument>(documents, side.person)
  const models = bills()
    .map(document => transactionOf(document, form))
    .filter(({ header }) => Number(header.discount) === 0)
    .flatMap(({ header, lines }) => lines.filter(isPlain).map(line => ({ header, line })))

  return isOnCredit => {
    const { header, line } = oneOf(models, random)
    const number = Math.max(...bills().map(bill => Number(bill[side.id]))) + 1
    const [total, quantity] = [Number(line.total), Number(line.quantity_purchased)]
    const [_id, phone, debt] = [`${side.type}_${number}`, String(FIRST_PHONE + number), isOnCredit ? total : 0]
    const person: PersonDocument = {
      ...someone,
      _id: `${side.person}_${phone}`,
      person_id: Number(phone),
      phone_number: phone,
      ...(side.person === 'supplier' && { company_name: `Trader ${phone}` }),
      credit_balance: debt
    }
    const own = { _id, num: number, [side.id]: number, [side.personId]: phone, pending_amount: debt }
    const bill: TransactionDocument = {
      _id,
      [side.id]: number,
      [form.header]: joined(form.headerFields, { ...header, ...own, total, quantity, subtotal: line.subTotal }),
      [form.lines]: [joined(form.lineFields, line)],
      payments: JSON.stringify([{ payment_type: isOnCredit ? side.credit : 'Cash', payment_amount: total }])
    }
    documents.push(person, bill)
    return { number, total, phone, quantity }
  }
}

const isPlain = ({ baseUnitId, ItemType, quantity_purchased, uniqueDetails = '[]', unitId }: Fields) =>
  unitId === baseUnitId && /^[2-9]$/.test(quantity_purchased) && uniqueDetails === '[]' && ItemType !== 'Prepared'
