/**
 * A road: what a person does, in a real browser against the plain store server. Every uncaught error, every warning of
 * Vue or its router, and whatever is asked beyond the contract fails it.
 *
 *   const shop = shopForRoads({ appType: 'restaurant' })
 *   it('takes an order', async () => {
 *     const waiter = await shop.device({ user: 'waiter', viewport: PHONE })
 *     await waiter.openTile('Tables')
 */
import { afterAll, beforeAll, onTestFinished } from 'vitest'
import type { StoreServer, StoreServerOptions } from '../../store-server/storeServer'
import type { BuildName } from '../../src/core/builds'
import { openBrowserShop, type BrowserShop, type Viewport } from './browserShop'
import { noteFault } from './faults'
import { roadDevice, type RoadDevice } from './roadDevice'

export { COUNTER, PHONE } from './browserShop'
export type { RoadDevice }

export interface RoadShop {
  readonly server: StoreServer
  /** A new device for this test: at the home screen with its lists filled, or with `user: null` at the login. */
  device(options?: { user?: string | null; viewport?: Viewport; build?: BuildName }): Promise<RoadDevice>
}

/**
 * One shop for all roads of a file; with the demonstration's retail data unless the options say otherwise. With `plain`
 * undefined it has what the stand-in does better.
 */
export function shopForRoads(options: StoreServerOptions | (() => Promise<StoreServerOptions>) = {}): RoadShop {
  let shop: BrowserShop
  beforeAll(async () => {
    shop = await openBrowserShop({ plain: noteFault, ...(typeof options === 'function' ? await options() : options) })
  })
  afterAll(() => shop.close())

  return {
    get server() {
      return shop.server
    },
    async device({ user = 'admin', viewport, build } = {}) {
      const device = roadDevice(await shop.openPage(viewport, build), shop)
      onTestFinished(async ({ task }) => {
        if (task.result?.state === 'fail') await showLastSight(device, task.id)
        await device.page.context().close()
      })
      if (user) await device.signIn(user)
      return device
    }
  }
}

let lastSight = 0

async function showLastSight(device: RoadDevice, testId: string): Promise<void> {
  if (!device.page.isClosed())
    console.error(`Last sight: ${await device.screenshot(`failed-${testId}-${++lastSight}`)}`)
}
