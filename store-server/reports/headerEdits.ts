import { z } from 'zod'
import { fullName } from '../../src/people/fullName'
import type { PersonDocument, StoredDocument } from '../documents'
import * as field from '../fields'
import type { PurchaseDocument } from '../purchases/storedPurchase/purchaseDocument'
import { refuse } from '../refusal'
import type { CallContext } from '../restCalls'
import { transactionTime } from '../sales/storedSale/checkoutDetails'
import { employeeName, type SaleDocument } from '../sales/storedSale/saleDocument'
import { joinFields, splitFields } from '../sales/storedSale/transactionFields'
import { employeesOf } from './reportSource'

/** What tells the header of a sale from that of a purchase. */
export interface EditedKind {
  what: 'sale' | 'purchase'
  type: 'sale' | 'receiving'
  header: 'sales_info' | 'receivings_info'
  order: readonly string[]
  person: 'customer' | 'supplier'
  personName(person: PersonDocument): string
  creditPayment: string
}

type Header = Record<string, string>
type Stored = StoredDocument &
  Partial<Record<EditedKind['header'], string>> &
  Pick<SaleDocument, 'credit_balance' | 'payments' | 'mods'> &
  Partial<Pick<PurchaseDocument, 'status'>>

export const headerChanges = z.object({
  invoice_number: field.optionalText,
  employee_id: field.optionalText,
  comment: field.optionalText
})

export async function storedHeader({ maindb }: CallContext, kind: EditedKind, id: number) {
  const stored = await maindb.get<Stored>(`${kind.type}_${id}`)
  if (!stored || stored.deleted) refuse(`There is no such ${kind.what}.`)
  return { stored, header: splitFields(kind.order, stored[kind.header]!) as Header }
}

/** What the edit window shows. */
export async function editData(context: CallContext, kind: EditedKind, id: number) {
  const { header } = await storedHeader(context, kind, id)
  const { type, person } = kind
  const employees = (await employeesOf(context)).map(one => ({ emp_id: one.name, emp_name: fullName(one) }))
  const my_info = {
    [`${type}_id`]: id,
    [`${type}_time`]: transactionTime(Number(header[`${type}_time`]), context.settings),
    invoice_number: header.invoice_number ?? `${header.invoicePrefix}${header.num}`,
    [`${person}_id`]: Number(header[`${person}_id`]) || '',
    employee_id: header.employee_id,
    comment: header.comment
  }
  return { data: { employees, my_info, [`selected_${person}`]: header[person] } }
}

/** `more` are header fields that the caller has checked. */
export async function saveHeader(
  context: CallContext,
  kind: EditedKind,
  id: number,
  { personId, employee_id, comment }: z.output<typeof headerChanges> & { personId?: number },
  more: Header
) {
  const { stored, header } = await storedHeader(context, kind, id)
  if ((personId ?? 0) !== Number(header[`${kind.person}_id`])) {
    Object.assign(header, await otherPerson(context, kind, stored, personId))
    delete stored.credit_balance
    if (stored.status) stored.status = { suppliers: personId ? { [`supplier_${personId}`]: true } : {} }
  }
  if (employee_id && employee_id !== header.employee_id) {
    const employee = (await employeesOf(context)).find(({ name }) => name === employee_id)
    Object.assign(header, { employee_id, employee: employeeName(employee ?? refuse('There is no such employee.')) })
  }
  context.maindb.put({ ...stored, [kind.header]: joinFields(kind.order, { ...header, ...more, comment }) })
  return { message: `The ${kind.what} was saved.` }
}

/** Debts and returns are booked on the person that the bill names. */
async function otherPerson({ maindb }: CallContext, kind: EditedKind, stored: Stored, personId?: number) {
  const { what, person: role } = kind
  const payments = JSON.parse(stored.payments) as { payment_type: string }[]
  if (payments.some(({ payment_type }) => payment_type === kind.creditPayment))
    refuse(`This ${what} is on credit: its ${role} can't change.`)
  if (stored.mods?.length) refuse(`Goods of this ${what} were returned: its ${role} can't change.`)
  const person = personId ? await maindb.get<PersonDocument>(`${role}_${personId}`) : undefined
  if (personId && (!person || person.deleted)) refuse(`There is no such ${role}.`)
  return { [`${role}_id`]: personId, [role]: person && kind.personName(person), GSTIN: person?.gstin_number }
}
