/** Reaches into the built client where a measurement needs more than a user can do or see. */
import type { Page } from 'playwright-core'
import type { Services } from '../../../src/core/services'

declare global {
  /** The client's services, once exposeServices() has found them. */
  var client: Services
}

/** The client gives its services to nobody outside; Vue keeps them for its components. */
export function exposeServices(page: Page): Promise<void> {
  return page.evaluate(() => {
    const root = document.querySelector('#app') as unknown as {
      __vue_app__: { _context: { provides: Record<symbol, Services> } }
    }
    const { provides } = root.__vue_app__._context
    globalThis.client =
      provides[Object.getOwnPropertySymbols(provides).find(({ description }) => description === 'services')!]
  })
}
