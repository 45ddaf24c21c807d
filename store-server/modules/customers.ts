import { z } from 'zod'
import type { CustomerDocument, StoredDocument } from '../documents'
import * as field from '../fields'
import { followedIndex } from '../followedIndex'
import { personFields } from '../people/personFields'
import { readInput } from '../readInput'
import { refuse, Refusal } from '../refusal'
import { refusedCall, restCall, type CallContext, type RestCalls } from '../restCalls'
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

const NO_NOTES = 'This server keeps no notes.'

const customerFields = {
  ...personFields,
  quorvId: field.orBlank(field.text),
  tags: field.optional(z.array(field.text))
}

/** A cell has its list joined by commas. */
const tagsOfCell = field.optionalText.transform(cell => cell.split(',').filter(Boolean))
const importedRow = field.openObject({ ...customerFields, tags: tagsOfCell })

type NewCustomer = Omit<CustomerDocument, '_id' | 'person_id'>

export const customers: RestCalls = {
  'customers/create': restCall({
    verb: 'post',
    right: 'customers.create',
    input: z.object({ customer: field.openObject(customerFields) }),
    answer: async (context, { customer }) => ({
      message: 'Customer successfully created',
      data: await create(context, customer)
    })
  }),

  /** Each row stands for itself: the answer is what was refused, then what was created. */
  'customers/importCustomerRestApi': [
    restCall({
      verb: 'post',
      right: 'customers.create',
      takesMuch: true,
      input: z.object({ data: z.array(z.looseObject({})) }),
      async answer(context, { data }) {
        const [errors, successes]: string[][] = [[], []]
        const quorvIdsInFile = new Set<string>()
        let lastId = 0
        for (const [index, { sendWelSMS: _flag, ...row }] of data.entries()) {
          try {
            const customer = readInput(importedRow, row)
            if (customer.quorvId && quorvIdsInFile.has(customer.quorvId)) refuseQuorvId(customer.quorvId)
            const created = await create(context, customer, lastId)
            if (created.quorvId) quorvIdsInFile.add(created.quorvId)
            lastId = created.person_id
            successes.push(`Row ${index + 1}: ${created.name} was created.`)
          } catch (error) {
            if (!(error instanceof Refusal)) throw error
            errors.push(`Row ${index + 1}: ${error.message}`)
          }
        }
        return [errors, successes]
      }
    }),
    refusedCall('get', 'Please send the rows of the file.')
  ],
  'customers/SaveNotesRestApi': refusedCall('get', NO_NOTES),
  'customers/getNotesRestApi': refusedCall('get', NO_NOTES),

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

async function create(context: CallContext, customer: NewCustomer, after = 0) {
  const person_id = await unusedPersonId(context, after)
  return save(context, { ...customer, ...NOTHING_BOOKED, _id: `customer_${person_id}`, person_id })
}

const refuseQuorvId = (quorvId: string) => refuse(`Customer with Quorv Number ${quorvId} already exists.`)

export const quorvIds = followedIndex(['customer'], {
  keysOf(document) {
    const { deleted, quorvId } = document as CustomerDocument
    return quorvId && !deleted ? [quorvId] : []
  }
})

async function refuseTakenQuorvId({ shop }: CallContext, { _id, quorvId }: CustomerDocument): Promise<void> {
  if (!quorvId) return
  const { idsOf } = await quorvIds(shop)
  if (idsOf(quorvId).some(id => id !== _id)) refuseQuorvId(quorvId)
}

async function save(context: CallContext, customer: CustomerDocument) {
  const name = customerName(customer)
  if (!name) refuse('Please enter the name of the customer.')
  await refuseTakenQuorvId(context, customer)
  context.maindb.put(customer)
  await rememberTags(context, customer.tags ?? [])
  return { ...customer, name }
}

/** Reports count new customers by it: it is the time of creation in ms. */
async function unusedPersonId({ maindb }: CallContext, after: number): Promise<number> {
  let id = Math.max(Date.now(), after + 1)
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
