import { expect, it, vi } from 'vitest'
import { createTestServices } from '../../test/harness/testServices'
import { buildNamed } from '../core/builds'

it('a terminal asks its own server for its update, not the shop’s', async () => {
  const terminalServer = 'http://127.0.0.1:4100'
  const services = createTestServices({ APPCONFIG: { ...buildNamed('retail'), terminalServer } })
  const request = vi.spyOn(services.httpClient, 'request').mockResolvedValue({ status: 200 })
  await services.settingsServerApis.updateTKclient()
  expect(request.mock.lastCall?.[0]).toMatchObject({
    method: 'GET',
    url: `${terminalServer}/terminalTendrikUpdate/installUpdate`
  })
})
