/**
 * Every row of the table of screens, on a phone and at a counter: no error, nothing wider than the window,
 * nothing serious for axe-core. A new row is visited by its address in the retail shop unless it is named here.
 * With SCREENSHOTS=1 each leaves its picture in road-screenshots/tour of the system's temporary folder.
 */
import type { Page, Request } from 'playwright-core'
import { expect, it } from 'vitest'
import { screenStates, type StateName } from '../../../src/core/screenStates'
import { MENUS } from '../../../src/reports/table/reportTable'
import type { Viewport } from '../../harness/browserShop'
import { takeFaults } from '../../harness/faults'
import { waitUntil } from '../../harness/patience'
import { PHONE, shopForRoads, type RoadDevice } from '../../harness/road'

type Way = (device: RoadDevice) => Promise<unknown>
type Ways = Partial<Record<StateName, Way>>

const byAddress = (...states: StateName[]): Ways =>
  Object.fromEntries(states.map(state => [state, (device: RoadDevice) => device.openAddress(state)]))

const pressing =
  (...names: (string | RegExp)[]): Way =>
  async device => {
    for (const name of names) await device.press(name)
  }

/** The ways of a list are gone in its order: each begins where the one before has ended. */
const BEFORE_LOGIN: Ways = {
  'app.chooseapptype': device => device.sees('Select Application Type:'),
  'app.login': pressing('Retail'),
  'app.servers': pressing('My Shops')
}

/** These have nothing to show without work in hand. */
const AT_WORK: Ways = {
  'app.sales': device => addGoods(device, 'app.sales', 'Search Item'),
  ...byAddress('app.cart', 'app.payment', 'app.checkOut'),
  'app.receivings': device => addGoods(device, 'app.receivings', 'Search By All'),
  ...byAddress('app.cartReceive', 'app.recpayment'),
  async 'app.salesreturns'(device) {
    await device.openAddress('app.salesreturns')
    await device.scan('360')
    await device.press('Add to return')
  },
  async 'app.paymentsView'(device) {
    await device.openAddress('app.creditReceivableReport')
    const debtor = await device.page.getByRole('cell').first().innerText()
    await device.openAddress('app.payments')
    await device.press('Receive Customer Credits')
    await device.type('Search Customer', debtor)
    await device.keys('Enter')
  },
  'app.creditPayments': pressing('Proceed for payment'),
  ...byAddress('app.bom'),
  'app.createBom': pressing('Idli Batter'),
  ...byAddress('app.productionPlanning'),
  'app.createProdPlan': pressing('Status : create'),
  async 'app.productionPlanningDetails'(device) {
    if (isPhone(device)) await device.press('Show Details')
    await device.press('Go to Details')
  },
  ...reportsOfDevice()
}

const RESTAURANT: Ways = {
  ...byAddress('app.takeAway', 'app.reservationsMain', 'app.restaurant'),
  async 'app.takeOrder'(device) {
    await device.page.locator('.table-card', { hasText: 'Occupied' }).first().click()
    await pressing('Update Order', 'Desserts', 'Kulfi')(device)
  },
  'app.restkotcart': pressing(/^Cart with/),
  async 'app.showkotdets'(device) {
    await device.press('SEND TO KITCHEN')
    await device.answer('Ok')
    await device.page.locator('.table-card', { hasText: 'Occupied' }).first().click()
    await device.press('Update Order')
    await device.sees('Category View')
    await device.openAddress('app.showkotdets')
  },
  'app.restaurantCart': pressing('More actions', 'Make Bill'),
  'app.restaurantpayment': pressing('Make Payments'),
  'app.restaurantcheckOut': pressing(/^All: /, 'Pay', 'Next')
}

/** Its home screen is that of the promotions. */
const CRM = byAddress('app.promo', 'app.visit', 'app.employees', 'app.storeConfig')

const named = { ...BEFORE_LOGIN, ...AT_WORK, ...RESTAURANT }
const ALL_OTHERS = byAddress(...(Object.keys(screenStates) as StateName[]).filter(state => !(state in named)))

/** What looks different from one edition to the next. */
const BY_EDITION = byAddress('app.permitted_modules', 'app.employees', 'app.storeConfig')

/** Each width has a test file of its own, so that they run side by side. */
export function tourAt(viewport: Viewport): void {
  const retail = shopForRoads()
  const restaurant = shopForRoads({ appType: 'restaurant' })
  const crm = shopForRoads({ appType: 'crm' })

  it('before the login', async () =>
    tour('combo', await retail.device({ viewport, user: null, build: 'combo' }), BEFORE_LOGIN))
  it('in a shop', async () => tour('retail', await retail.device({ viewport }), ALL_OTHERS))
  it('in a shop at work', async () => tour('retail', await retail.device({ viewport }), AT_WORK))
  it('in a restaurant', async () =>
    tour('restaurant', await restaurant.device({ viewport }), {
      ...BY_EDITION,
      ...byAddress('app.items', 'app.appSettingConfig'),
      ...RESTAURANT
    }))
  it('in the CRM', async () => tour('crm', await crm.device({ viewport, build: 'crm' }), CRM))
}

async function tour(edition: string, device: RoadDevice, ways: Ways): Promise<void> {
  const { page } = device
  const services = await device.services()
  const stateOnShow = () => services.evaluate(({ appState }) => appState.currentState)
  const isBusy = watchWork(page)

  for (const [state, go] of Object.entries(ways)) {
    await go(device)
    await expect.poll(stateOnShow).toBe(state)
    await waitUntil(`${state} has what it asked for`, async () => !(await isBusy()))

    await expect.soft(device.checkAccess(), state).resolves.toBeUndefined()
    expect.soft(await page.evaluate(beyondWindow), `${state} is too wide`).toEqual([])
    expect.soft(await page.locator('.q-page-container').innerText(), `${state} is blank`).toMatch(/\w/)
    expect.soft(await page.locator('#app').innerText(), state).not.toMatch(/undefined|NaN|\[object|Invalid Date/)
    expect.soft([...takeFaults(), ...(await page.getByRole('alertdialog').allInnerTexts())], state).toEqual([])
    expect(await stateOnShow()).toBe(state)
    if (process.env.SCREENSHOTS) await device.screenshot(`tour/${page.viewportSize()!.width}/${edition}-${state}`)
  }
}

/** The replication and the pushes always have a call open, so only the REST client's count. */
function watchWork(page: Page): () => Promise<boolean> {
  const open = new Set<Request>()
  page.on('request', call => call.resourceType() === 'xhr' && !call.url().includes('socket.io') && open.add(call))
  page.on('requestfinished', call => open.delete(call))
  page.on('requestfailed', call => open.delete(call))
  return async () => open.size > 0 || (await page.getByRole('progressbar').count()) > 0
}

/**
 * What reaches past the right edge, or makes a pane scroll sideways. Only tables and rows of tabs may do that,
 * and names may end in dots.
 */
function beyondWindow(): string[] {
  const scrolls = (element: Element) => /auto|scroll/.test(getComputedStyle(element).overflowX)
  const mayScroll = (element: Element) =>
    element.matches('.q-tabs *, :has(> table), [role=table], :has(> [role=table])')
  const isHeld = (element: Element | null): boolean => {
    if (!element || element === document.body) return false
    const endsInDots = getComputedStyle(element).textOverflow === 'ellipsis'
    return scrolls(element) || endsInDots || isHeld(element.parentElement)
  }
  const sticksOut = (element: Element) =>
    element.getBoundingClientRect().right > innerWidth + 1 && !isHeld(element.parentElement)
  const overflows = (element: Element) =>
    element.scrollWidth > element.clientWidth + 1 && scrolls(element) && !mayScroll(element)
  return [...document.querySelectorAll('#app *')]
    .filter(element => sticksOut(element) || overflows(element))
    .slice(0, 3)
    .map(element => element.outerHTML.slice(0, 200))
}

const isPhone = ({ page }: RoadDevice) => page.viewportSize()?.width === PHONE.width

async function addGoods(device: RoadDevice, state: StateName, search: string): Promise<void> {
  await device.openAddress(state)
  await device.type(search, 'Torch LED')
  await device.page.locator('.sale-card', { hasText: 'Torch LED' }).click()
  await device.page.getByLabel(/^Cart with 1/).waitFor()
}

/** By its address a report of the device says only that none was run. */
function reportsOfDevice(): Ways {
  const ways: Ways = {}
  for (const menu of MENUS)
    for (const { state, entry, flags } of menu.reports.filter(({ method }) => method))
      ways[state] ??= async device => {
        await device.openAddress(menu.state)
        await device.press(entry)
        if (flags.includes('lowInw')) {
          if (flags.includes('showCust')) await device.choose('Select range', 'All Time')
          if (flags.includes('showCust')) await device.choose('Customer', /·/)
          if (flags.includes('showEmp')) await device.choose('Employee', /\w/)
          await device.press('Submit')
        }
        await device.page.locator('.report-content').waitFor()
      }
  return ways
}
