import { expect, it } from 'vitest'
import type { CustomerDocument } from '../documents'
import { openTestShop } from '../../test/harness/testClient'

const shop = openTestShop()

const stored = (id: string) => shop.server.databases.maindb.get<CustomerDocument>(id)

async function create(customer: object): Promise<CustomerDocument> {
  const { body } = await shop.call('post', 'customers/create', { customer })
  return body.data as CustomerDocument
}

it('numbers new customers by the time of their creation, also two of the same moment', async () => {
  const before = Date.now()
  const [ravi, mira] = await Promise.all([
    create({ person_id: '', first_name: 'Ravi', last_name: 'Nair' }),
    create({ first_name: 'Mira' })
  ])
  expect(ravi).toMatchObject({ name: 'Ravi Nair', _id: `customer_${ravi.person_id}` })
  expect(ravi.person_id).toBeGreaterThanOrEqual(before)
  expect(mira.person_id).not.toBe(ravi.person_id)
})

it('keeps what sales have booked when a form is saved late', async () => {
  const form = await create({ first_name: 'Ravi', tags: ['Regular'] })
  await shop.server.databases.maindb.put({ ...(await stored(form._id)), credit_balance: 250, lastTS: '5' })
  await shop.call('put', 'customers/update', {
    customer: { ...form, first_name: 'Ravindra', credit_balance: 0, tags: ['Regular', 'VIP'] }
  })
  expect(await stored(form._id)).toMatchObject({ first_name: 'Ravindra', credit_balance: 250, lastTS: '5' })
  expect(await shop.server.databases.maindb.get('customers_tags')).toMatchObject({ tags: ['Regular', 'VIP'] })

  const { body } = await shop.call('delete', 'customers/delete', { customer: { person_id: form.person_id } })
  expect(body.message).toBe('This customer is having credit balance')
})

it('marks a deleted customer, whom old sales still name', async () => {
  const { person_id, _id } = await create({ first_name: 'Ravi' })
  expect((await shop.call('delete', 'customers/delete', { customer: { person_id } })).body).toEqual({
    message: 'Customer successfully deleted'
  })
  expect(await stored(_id)).toMatchObject({ first_name: 'Ravi', deleted: '1' })
  expect((await shop.call('put', 'customers/update', { customer: { person_id } })).status).toBe(400)
})

it.each([{ _deleted: true }, { deleted: '1' }])('removes nobody by an update with %j', async sneaked => {
  const form = await create({ first_name: 'Ravi' })
  await shop.call('put', 'customers/update', { customer: { ...form, ...sneaked, occupation: 'Baker' } })
  expect(await stored(form._id)).toMatchObject({ occupation: 'Baker' })
  expect(await stored(form._id)).not.toHaveProperty('deleted')
})

it('checks a one-time password digit by digit', async () => {
  const otp = async (request: object) =>
    (await shop.call('post', 'customers/customerOtp', { bOtp: true, Type: 'TRANS', Multiple: 'false', ...request }))
      .body.status
  expect(await otp({ for: 'verifyOtp', otpCode: '' })).toBe(false)
  expect(await otp({ for: 'sendOtp', To: '9800000123' })).toBe(true)
  expect(await otp({ for: 'verifyOtp', otpCode: 123 })).toBe(false)
  expect(await otp({ for: 'verifyOtp', otpCode: '0123' })).toBe(true)
})

it('gives a Quorv number to one customer only, also within a file', async () => {
  const anna = await create({ first_name: 'Anna', quorvId: 'Q1' })
  expect(await create({ first_name: 'Ravi', quorvId: 'Q1' })).toBeUndefined()
  const rows = [
    { first_name: 'Ravi', quorvId: 'Q2' },
    { first_name: 'Mira', quorvId: 'Q2' }
  ]
  const { body } = await shop.call('post', 'customers/importCustomerRestApi', { data: rows })
  expect(body).toEqual([['Row 2: Customer with Quorv Number Q2 already exists.'], ['Row 1: Ravi was created.']])
  await shop.call('delete', 'customers/delete', { customer: { person_id: anna.person_id } })
  expect(await create({ first_name: 'Ravi', quorvId: 'Q1' })).toMatchObject({ quorvId: 'Q1' })
})
