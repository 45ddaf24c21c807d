import type { CustomerDocument, StoredDocument } from '../documents'
import { asText } from '../input'
import { refuse } from '../refusal'
import type { CallContext, RestCalls } from '../restCalls'
import { customerName } from '../sales/openSale/customerOfSale'

declare module '../sessions' {
  interface SessionState {
    /** The phone number that was last sent a one-time password. */
    otpPhone: string
  }
}

interface CustomerRequest {
  customer?: Partial<CustomerDocument>
}

interface OtpRequest {
  for?: unknown
  To?: unknown
  otpCode?: unknown
}

interface TagsDocument extends StoredDocument {
  tags: string[]
}

/** All tags that any customer ever had; the customer form offers them. */
const TAGS_ID = 'customers_tags'

export const customers: RestCalls = {
  'customers/create': {
    verb: 'post',
    right: 'customers.create',
    async answer(context, { customer = {} }: CustomerRequest) {
      const person_id = await unusedPersonId(context)
      return save(
        context,
        'Customer successfully created',
        { ...customer, _id: `customer_${person_id}`, person_id },
        BOOKED_FIELDS
      )
    }
  },

  'customers/update': {
    verb: 'put',
    right: 'customers.update',
    async answer(context, { customer = {} }: CustomerRequest) {
      const { _id, person_id, credit_balance, loyaltyPnts, lastTS } = await storedCustomer(context, customer.person_id)
      return save(
        context,
        'Customer successfully updated',
        { ...customer, _id, person_id },
        { credit_balance, loyaltyPnts, lastTS }
      )
    }
  },

  'customers/delete': {
    verb: 'delete',
    right: 'customers.delete',
    async answer(context, { customer = {} }: CustomerRequest) {
      const stored = await storedCustomer(context, customer.person_id)
      if (Number(stored.credit_balance)) refuse('This customer is having credit balance')
      context.maindb.put({ ...stored, deleted: '1' })
      return { message: 'Customer successfully deleted' }
    }
  },

  /** No SMS leaves this server. The code that would be sent is made of the phone number's last four digits. */
  'customers/customerOtp': {
    verb: 'post',
    answer({ session }, request: OtpRequest) {
      if (request.for !== 'verifyOtp') {
        session.state.otpPhone = asText(request.To)
        return session.state.otpPhone.length < 10
          ? failure('This is no phone number.')
          : { status: true, msg: 'Success' }
      }
      const isRight =
        session.state.otpPhone !== undefined && asText(request.otpCode) === session.state.otpPhone.slice(-4)
      return isRight ? { status: true, msg: 'Success' } : failure('This is not the code that was sent.')
    }
  }
}

const failure = (msg: string) => ({ status: false, msg })

/** Sales and credit payments book these; a customer form that was open meanwhile doesn't turn them back. */
type BookedFields = Pick<CustomerDocument, 'credit_balance' | 'loyaltyPnts' | 'lastTS'>

const BOOKED_FIELDS: BookedFields = { credit_balance: 0, loyaltyPnts: 0 }

async function save(
  context: CallContext,
  message: string,
  sent: Partial<CustomerDocument> & { _id: string },
  booked: BookedFields
) {
  const customer = { ...sent, ...booked } as CustomerDocument
  const name = customerName(customer)
  if (!name) refuse('Please enter the name of the customer.')
  context.maindb.put(customer)
  await rememberTags(context, customer.tags ?? [])
  return { message, data: { ...customer, name } }
}

/** Reports count new customers by it: it is the time of creation in ms. */
async function unusedPersonId({ maindb }: CallContext): Promise<number> {
  let id = Date.now()
  while (await maindb.get(`customer_${id}`)) id++
  return id
}

async function storedCustomer({ maindb }: CallContext, person_id: unknown): Promise<CustomerDocument> {
  const customer = await maindb.get<CustomerDocument>(`customer_${asText(person_id)}`)
  return customer && !customer.deleted ? customer : refuse('This customer was deleted in the meantime.')
}

async function rememberTags({ maindb }: CallContext, tags: string[]): Promise<void> {
  const known: TagsDocument = (await maindb.get<TagsDocument>(TAGS_ID)) ?? { _id: TAGS_ID, tags: [] }
  const added = tags.filter(tag => !known.tags.includes(tag))
  known.tags.push(...added)
  if (added.length) maindb.put(known)
}
