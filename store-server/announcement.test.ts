import { expect, it, vi } from 'vitest'
import { announce } from './announcement'

const shop = { appType: 'retail', locationName: 'Green Basket', port: 3000, serverId: '12345678-90ab' } as const

it.each([undefined, '', 'localhost', '127.0.0.1', '127.0.0.9', '::1'])('says nothing when it listens on %j', host => {
  const openAnnouncer = vi.fn()
  announce(shop, host, openAnnouncer)
  expect(openAnnouncer).not.toHaveBeenCalled()
})

it.each([
  ['0.0.0.0', {}],
  ['192.168.1.5', { serverIp: '192.168.1.5' }]
])('announces what phones ask for when it listens on %s, until it closes', async (host, address) => {
  const announcer = {
    publish: vi.fn(() => ({ on() {} })),
    unpublishAll: vi.fn((done: () => void) => done()),
    destroy: vi.fn()
  }
  const takeBack = announce(shop, host, () => announcer)
  expect(announcer.publish).toHaveBeenCalledExactlyOnceWith({
    name: 'Green Basket 12345678',
    type: 'http',
    port: 3000,
    txt: { appType: 'retail', locationName: 'Green Basket', serverId: shop.serverId, ...address }
  })
  await takeBack()
  expect(announcer.unpublishAll).toHaveBeenCalledBefore(announcer.destroy)
})

it('cuts a long shop name to the 63 bytes that a name on the network may have', () => {
  const publish = vi.fn((_record: { name: string }) => ({ on() {} }))
  announce({ ...shop, locationName: 'ಅ'.repeat(30) }, '0.0.0.0', () => ({ publish, unpublishAll() {}, destroy() {} }))
  expect(publish.mock.calls[0][0].name).toBe(`${'ಅ'.repeat(18)} 12345678`)
})
