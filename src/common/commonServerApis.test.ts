import { afterAll, beforeAll, expect, it } from 'vitest'
import { startStoreServer, type StoreServer } from '../../store-server/storeServer'
import { linkToShop, logIn } from '../../test/harness/linkToShop'
import { memoryLogFolder } from '../../test/harness/memoryLogFolder'
import { createTestServices } from '../../test/harness/testServices'
import type { SmsRequest } from './commonServerApis'

const logFolder = memoryLogFolder()
const services = createTestServices({ logFolder })
const sms: SmsRequest = { To: '98450', Msg: 'Your code is 4711', Type: 'TRANS', type: 'customers' }
let shop: StoreServer

beforeAll(async () => {
  shop = await startStoreServer()
  await linkToShop(services, shop)
  await logIn(services)
})
afterAll(async () => {
  await services.appLifetime.stop()
  await shop.close()
})

it('sends an SMS and tells the quota', async () => {
  expect((await services.commonServerApis.sendSMS(sms)).data).toEqual({ msg: 'Success' })
  expect((await services.commonServerApis.getSMSConfig()).data.transQuotaList[0].count).toBe(1000)
})

it('rejects with the body of the reply, and logs neither reply nor request', async () => {
  const refused = services.commonServerApis.sendSMS({ ...sms, To: '' })
  await expect(refused).rejects.toMatchObject({ error: { message: 'An SMS needs a phone number and a text.' } })
  const log = () => [...logFolder.files.values()].join('')
  await expect.poll(log).toContain('common/sendSMS failed (HTTP status')
  expect(log()).not.toContain('4711')
})
