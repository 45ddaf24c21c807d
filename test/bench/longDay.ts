/** A client runs from morning to night: what 200 visits of its screens leave behind. */
import type { CDPSession, Page } from 'playwright-core'
import { screenStates, type StateName } from '../../src/core/screenStates'
import type { AppType } from '../../store-server/appTypes'
import { openBrowserShop } from '../harness/browserShop'
import { roadDevice } from '../harness/roadDevice'
import type { BenchRow, Measurement } from './setup/bench'
import { exposeServices } from './setup/clientInPage'

const VISITS = 200

const measure: Measurement = async () => (await Promise.all([dayAt('retail'), dayAt('restaurant')])).flat()

export default measure

async function dayAt(appType: AppType): Promise<BenchRow[]> {
  const shop = await openBrowserShop({ appType })
  try {
    const page = await shop.openPage()
    await roadDevice(page, shop).signIn('admin')
    await exposeServices(page)
    const session = await page.context().newCDPSession(page)
    // Some of what the first visit makes stays for the next.
    const screens = await page.evaluate(visit, oneOfEachKind(await page.evaluate(offeredScreens)))
    const before = await inUse(page, session)
    const visits = Array.from({ length: VISITS }, (_, number) => screens[number % screens.length])
    await page.evaluate(visit, visits)
    const after = await inUse(page, session)
    return [
      {
        figure: `Memory that a visit leaves behind, ${screens.length} screens of ${appType} (kB)`,
        value: (after.memory - before.memory) / 1000 / VISITS,
        limit: 20
      },
      { figure: 'Page elements that 200 visits leave', value: after.elements - before.elements, limit: VISITS / 2 },
      { figure: 'Listeners that 200 visits leave', value: after.listeners - before.listeners, limit: VISITS / 2 }
    ]
  } finally {
    await shop.close()
  }
}

/** Or the many reports, which are all one screen, would take most of the visits. */
function oneOfEachKind(names: StateName[]): StateName[] {
  const kindOf = (name: StateName) => screenStates[name].template + screenStates[name].controller
  return [...new Map(names.map(name => [kindOf(name), name])).values()]
}

/** Runs in the page. */
function offeredScreens(): StateName[] {
  const { screenRouter } = client
  const names = screenRouter.vueRouter.getRoutes().map(({ name }) => name as StateName)
  const leavesShop: StateName[] = ['app.servers', 'app.login', 'app.chooseapptype']
  return names.filter(name => name && screenRouter.canOpen(name) && !leavesShop.includes(name))
}

/** Runs in the page. Gives those that stayed open: some lead on to another screen. */
async function visit(screens: StateName[]): Promise<StateName[]> {
  const shown: StateName[] = []
  for (const screen of screens) {
    client.navHandler.popAllAndPush(screen)
    await new Promise(resolve => setTimeout(resolve, 100))
    if (client.screenRouter.vueRouter.currentRoute.value.name === screen) shown.push(screen)
  }
  client.navHandler.setRootAndGo('app.permitted_modules')
  return shown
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
