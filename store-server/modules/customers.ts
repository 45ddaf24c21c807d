import { z } from 'zod'
import type { CustomerDocument, StoredDocument } from '../documents'
import * as field from '../fields'
import { personFields } from '../people/personFields'
import { refuse } from '../refusal'
import { restCall, type CallContext, type RestCalls } from '../restCalls'
import { customerName } from '../sales/openSale/customerOfSale'

declare module '../sessions' {
  interface SessionState {
    /** The phone number that was last sent a one-time password. */
    otpPhone: string
  }
}

interface TagsDocument extends StoredDocument {
  tags: string[]
}

/** All tags that any customer ever had; the customer form offers them. */
const TAGS_ID = 'customers_tags'

const customerFields = { ...personFields, tags: field.optional(z.array(field.text)) }

export const customers: RestCalls = {
  'customers/create': restCall({
    verb: 'post',
    right: 'customers.create',
    input: z.object({ customer: field.openObject(customerFields) }),
    async answer(context, { customer }) {
      const person_id = await unusedPersonId(context)
      const created = { ...customer, ...NOTHING_BOOKED, _id: `customer_${person_id}`, person_id }
      return { message: 'Customer successfully created', data: await save(context, created) }
    }
  }),

  'customers/update': restCall({
    verb: 'put',
    right: 'customers.update',
    input: z.object({ customer: field.openObject({ ...customerFields, person_id: field.id }) }),
    async answer(context, { customer }) {
      // Sales and credit payments book these; a form that was open meanwhile doesn't turn them back.
      const { _id, credit_balance, loyaltyPnts, lastTS } = await storedCustomer(context, customer.person_id)
      const updated = { ...customer, _id, credit_balance, loyaltyPnts, lastTS }
      return { message: 'Customer successfully updated', data: await save(context, updated) }
    }
  }),

  'customers/delete': restCall({
    verb: 'delete',
    right: 'customers.delete',
    input: z.object({ customer: z.object({ person_id: field.id }) }),
    async answer(context, { customer }) {
      const stored = await storedCustomer(context, customer.person_id)
      if (Number(stored.credit_balance)) refuse('This customer is having credit balance')
      context.maindb.put({ ...stored, deleted: '1' })
      return { message: 'Customer successfully deleted' }
    }
  }),

  /** No SMS leaves this server. The code that would be sent is made of the phone number's last four digits. */
  'customers/customerOtp': restCall({
    verb: 'post',
    right: ['customers.create', 'customers.update'],
    input: z.object({ for: field.optionalText, To: field.optionalText, otpCode: field.optionalText }),
    answer({ session: { state } }, request) {
      if (request.for !== 'verifyOtp') {
        state.otpPhone = request.To
        return request.To.length < 10 ? failure('This is no phone number.') : SUCCESS
      }
      return request.otpCode === state.otpPhone?.slice(-4) ? SUCCESS : failure('This is not the code that was sent.')
    }
  })
}

const SUCCESS = { status: true, msg: 'Success' }
const failure = (msg: string) => ({ status: false, msg })

const NOTHING_BOOKED = { credit_balance: 0, loyaltyPnts: 0 }

async function save(context: CallContext, customer: CustomerDocument) {
  const name = customerName(customer)
  if (!name) refuse('Please enter the name of the customer.')
  context.maindb.put(customer)
  await rememberTags(context, customer.tags ?? [])
  return { ...customer, name }
}

/** Reports count new customers by it: it is the time of creation in ms. */
async function unusedPersonId({ maindb }: CallContext): Promise<number> {
  let id = Date.now()
  while (await maindb.get(`customer_${id}`)) id++
  return id
}

async function storedCustomer({ maindb }: CallContext, person_id: number): Promise<CustomerDocument> {
  const customer = await maindb.get<CustomerDocument>(`customer_${person_id}`)
  return customer && !customer.deleted ? customer : refuse('This customer was deleted in the meantime.')
}

async function rememberTags({ maindb }: CallContext, tags: string[]): Promise<void> {
  const known: TagsDocument = (await maindb.get<TagsDocument>(TAGS_ID)) ?? { _id: TAGS_ID, tags: [] }
  const added = tags.filter(tag => !known.tags.includes(tag))
  known.tags.push(...added)
  if (added.length) maindb.put(known)
}
