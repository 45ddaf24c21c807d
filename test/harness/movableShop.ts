/** A shop for one test, whose server can be switched off and on again with its data. */
import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { onTestFinished } from 'vitest'
import { startStoreServer, type StoreServer, type StoreServerOptions } from '../../store-server/storeServer'

export interface MovableShop {
  server: StoreServer
  switchOff(): Promise<void>
  /** At the same ports, and on the loopback address named. */
  switchOn(host?: string): Promise<void>
}

export async function movableShop(data: StoreServerOptions['data'] = 'demo'): Promise<MovableShop> {
  const folder = await mkdtemp(join(tmpdir(), 'movable-shop-'))
  let isOn = true
  const shop: MovableShop = {
    server: await startStoreServer({ data, folder }),
    async switchOff() {
      if (isOn) await shop.server.close()
      isOn = false
    },
    async switchOn(host) {
      const { port, couchPort } = shop.server
      shop.server = await startStoreServer({ folder, host, port, couchPort })
      isOn = true
    }
  }
  onTestFinished(async () => {
    await shop.switchOff()
    await rm(folder, { recursive: true })
  })
  return shop
}
