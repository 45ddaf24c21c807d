import { expect, it } from 'vitest'
import { signedInDevice } from '../../test/harness/openScreen'

it('has the customers’ calls', async () => {
  const server = (await signedInDevice()).services.homeDeliveryServerApis
  const person_id = (await server.createCustomerApi({ first_name: 'Zoya' })).data!.person_id!
  expect((await server.updateCustomerApi({ person_id, first_name: 'Zoe' })).data?.name).toBe('Zoe')
  await server.deleteCustomerApi({ person_id })
  await expect(server.deleteCustomerApi({ person_id })).rejects.toMatchObject({
    message: 'This customer was deleted in the meantime.'
  })
  await expect(server.addNoteApi({ notes: 'x' })).rejects.toBe('Error While calling addNoteApi(HTTP status501)')
  await expect(server.importCustomerApi()).rejects.toBe('Error While calling importCustomerApi(HTTP status501)')
})
