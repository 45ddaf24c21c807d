/** A client runs from morning to night: what 200 visits of its screens leave behind. */
import type { CDPSession, Page } from 'playwright-core'
import type { StateName } from '../../src/core/screenStates'
import { openBrowserShop } from '../harness/browserShop'
import type { Measurement } from './setup/bench'
import { exposeServices } from './setup/clientInPage'

const VISITS = 200

const measure: Measurement = async () => {
  const shop = await openBrowserShop()
  try {
    const page = await shop.openPage()
    await shop.signIn(page)
    await exposeServices(page)
    const session = await page.context().newCDPSession(page)
    const screens = await page.evaluate(builtScreens)
    // Some of what the first visit makes stays for the next.
    await page.evaluate(visit, { screens, visits: screens.length })
    const before = await inUse(page, session)
    await page.evaluate(visit, { screens, visits: VISITS })
    const after = await inUse(page, session)
    return [
      {
        figure: 'Memory that a screen visit leaves behind (kB)',
        value: (after.memory - before.memory) / 1000 / VISITS,
        limit: 20
      },
      {
        figure: 'Page elements that 200 visits leave behind',
        value: after.elements - before.elements,
        limit: VISITS / 2
      },
      { figure: 'Listeners that 200 visits leave behind', value: after.listeners - before.listeners, limit: VISITS / 2 }
    ]
  } finally {
    await shop.close()
  }
}

export default measure

/** Runs in the page. */
function builtScreens(): StateName[] {
  const { screenRouter } = client
  const names = screenRouter.vueRouter.getRoutes().map(({ name }) => name as StateName)
  const leavesShop: StateName[] = ['app.servers', 'app.login', 'app.chooseapptype']
  return names.filter(name => name && screenRouter.isBuilt(name) && !leavesShop.includes(name))
}

/** Runs in the page. */
async function visit({ screens, visits }: { screens: StateName[]; visits: number }): Promise<void> {
  for (let number = 0; number < visits; number++) {
    client.navHandler.popAllAndPush(screens[number % screens.length])
    await new Promise(resolve => setTimeout(resolve, 100))
  }
  client.navHandler.setRootAndGo('app.permitted_modules')
}

async function inUse(page: Page, session: CDPSession) {
  await page.waitForTimeout(1000)
  // What only finalizers held goes at the second time.
  for (let time = 0; time < 3; time++) await session.send('HeapProfiler.collectGarbage')
  await session.send('Performance.enable')
  const { metrics } = await session.send('Performance.getMetrics')
  const valueOf = (wanted: string) => metrics.find(({ name }) => name === wanted)!.value
  return { memory: valueOf('JSHeapUsedSize'), elements: valueOf('Nodes'), listeners: valueOf('JSEventListeners') }
}
