/*
 * Opens each build of the client, signs in the way that build asks for, and compares the dashboard
 * with the tiles expected of it. The table EDITIONS says what kind of shop a build needs, whether
 * it runs in a browser page or the desktop shell, and how one enters. From it, open starts the
 * servers and returns a device that the tests drive. The later tests cover the ways back to a
 * shop: after a logout, by the list of shops, and after the shop has been away or has moved.
 */
import { expect, it, onTestFinished } from 'vitest'
import type { AppType } from '../../src/core/buildConfig'
import { BUILD_NAMES, type BuildName } from '../../src/core/builds'
import { startStoreServer } from '../../store-server/storeServer'
import { openBrowserShop } from '../harness/browserShop'
import { openDesktopTill } from '../harness/desktopTill'
import { movableShop } from '../harness/movableShop'
import { roadDevice, type RoadDevice } from '../harness/roadDevice'

/**
 * These lists are compared as whole strings with the tiles joined by commas, so the order and the
 * spelling of the tiles count, and an extra tile fails as well.
 */
const SHOP =
  'Customers, Employees, Items, Sales, Purchases, Suppliers, Sale Returns, Purchase Returns, Reports, CRM, Settings, Payments, DB and TM, Item Management'
const RESTAURANT =
  'Restaurant, TakeAway, Customers, Employees, Menu Items, Purchases, Suppliers, TakeAway Returns, Purchase Returns, Reports, CRM, Settings, Payments, DB and TM, Item Management'
const LODGING = 'Customers, Employees, Reports, CRM, Settings, DB and TM, Item Management'
const CRM =
  'Customers, Employees, Visit, FeedBack, FeedBack Campaign, Birthday, Anniversary, Bring Back Customer, Advanced Campaign, All Campaigns, Schedule, Deactivate Schedule, Auto Wisher, Deactivate Wisher, Templates, Pending Templates, DND Numbers, Settings'

interface Edition {
  shop: AppType
  tiles: string
  /** Absent: a page that the shop's server hands out. */
  shell?: Parameters<typeof openDesktopTill>[1]
  /** Absent: the administrator's name and password are typed. */
  enter?(device: RoadDevice): Promise<void>
}

/**
 * Types nothing: the hint has to be on the page first, and then Login alone must be enough, which
 * proves that name and password were filled in.
 */
async function enterAsVisitor(device: RoadDevice): Promise<void> {
  await device.sees('Credentials for Demo Login Employee Username: admin')
  await device.press('Login')
  await device.caughtUp()
}

/**
 * The Record type demands an entry for each build name, so a new build can't be forgotten here.
 * The shop often differs from the build: cloud, desktop and terminal all run on a retail shop. For
 * petrolbunk, taking ' Sales,' out of SHOP turns 'Items, Sales, Purchases' into 'Items, Purchases'
 * and leaves 'Sale Returns' alone.
 */
const EDITIONS: Record<BuildName, Edition> = {
  retail: { shop: 'retail', tiles: SHOP },
  restaurant: { shop: 'restaurant', tiles: RESTAURANT },
  lodging: { shop: 'lodging', tiles: LODGING },
  petrolbunk: { shop: 'petrolbunk', tiles: SHOP.replace(' Sales,', '') },
  crm: { shop: 'crm', tiles: CRM },
  connect: { shop: 'connect', tiles: CRM },
  combo: { shop: 'retail', tiles: SHOP, enter: device => device.press('Retail').then(() => enterAsVisitor(device)) },
  cloud: { shop: 'retail', tiles: SHOP, enter: enterAsVisitor },
  desktop: { shop: 'retail', tiles: SHOP, shell: 'retail' },
  desktopRestaurant: { shop: 'restaurant', tiles: RESTAURANT, shell: 'restaurant' },
  terminal: {
    shop: 'retail',
    tiles: SHOP,
    shell: 'terminal',
    enter: device => device.press('Green Basket').then(() => device.signIn('admin'))
  }
}

async function open(build: BuildName): Promise<RoadDevice> {
  const { shop: appType, shell } = EDITIONS[build]
  if (!shell) {
    const shop = await openBrowserShop({ appType, data: 'empty' })
    onTestFinished(shop.close)
    return roadDevice(await shop.openPage(undefined, build), shop)
  }
  const server = await startStoreServer({ appType })
  onTestFinished(server.close)
  const till = await openDesktopTill({ storePort: server.port }, shell)
  onTestFinished(till.close)
  return roadDevice(till.page, { server })
}

/**
 * Reads what is on the page at this moment without waiting for tiles to appear, so callers poll
 * it.
 */
const tilesOf = async ({ page }: RoadDevice) =>
  (await page.locator('.dashboard-tile > span').allInnerTexts()).join(', ')
const cardsOf = ({ page }: RoadDevice) => page.getByText(/^STATUS:/).allInnerTexts()

it.each(BUILD_NAMES)('the build "%s" opens, signs in, and shows its tiles and its people', async build => {
  const { tiles, enter = device => device.signIn('admin') } = EDITIONS[build]
  const device = await open(build)
  await enter(device)
  await expect.poll(() => tilesOf(device)).toBe(tiles)
  await device.openTile('Employees')
  await device.page.locator('.list-pane .q-item').first().waitFor()
})

it('a "connect" shop can be chosen again once its client has become the CRM', async () => {
  const device = await open('connect')
  await device.signIn('admin')
  for (const button of ['Menu', 'LogOut', 'My Shops', 'Contact Support', 'Back']) await device.press(button)
  await device.press('Green Basket')
  await device.signIn('admin')
  await expect.poll(() => tilesOf(device)).toBe(CRM)
})

it('the cloud demonstration fills the login again after a logout, also by way of "My Shops"', async () => {
  const visitor = await open('cloud')
  await enterAsVisitor(visitor)
  for (const button of ['Logout', 'My Shops', 'Green Basket']) await visitor.press(button)
  await enterAsVisitor(visitor)
  await expect.poll(() => tilesOf(visitor)).toBe(SHOP)
})

it('the combined demonstration leads to either kind of shop, also to one that opens late', async () => {
  const visitor = await open('combo')
  // Lends its port and is closed again, so that the restaurant's address leads nowhere at first.
  // The real server starts on this port further down.
  const probe = await startStoreServer()
  const { port } = probe
  await probe.close()
  await visitor.sees('Select Application Type:')
  // Points the running client at the silent port. The braces and void keep evaluate from returning
  // the assigned value.
  await (await visitor.services()).evaluate(({ APPCONFIG }, port) => void (APPCONFIG.PORT.restaurant = port), port)
  await visitor.press('Restaurant')
  await visitor.sees('does not answer')
  await visitor.checkAccess()

  const restaurant = await startStoreServer({ appType: 'restaurant', port })
  onTestFinished(restaurant.close)
  await visitor.sees('Saffron Table')
  await visitor.press('Login')
  await expect.poll(() => tilesOf(visitor)).toBe(RESTAURANT)

  // The second time this shop is linked already.
  for (const _visit of ['first', 'second']) {
    for (const button of ['Logout', 'My Shops', 'Saffron Table', 'Retail']) await visitor.press(button)
    await visitor.sees('Green Basket')
    await enterAsVisitor(visitor)
    await expect.poll(() => tilesOf(visitor)).toBe(SHOP)
  }
})

it('a terminal shows a remembered shop once, follows it to a new address, and says when it finds none', async () => {
  const shop = await movableShop('empty')
  const shell = await openDesktopTill({ storePort: shop.server.port }, 'terminal')
  onTestFinished(shell.close)
  const terminal = roadDevice(shell.page, shop)
  const restart = () => Promise.all([shell.page.waitForEvent('load'), shell.page.keyboard.press('F5')])
  await terminal.press('Green Basket')
  await terminal.signIn('admin')
  await terminal.press('Logout')
  await terminal.sees('My Shops')
  // The shop is both remembered and live on the network, so a list of exactly one card shows that
  // it isn't listed twice.
  await expect.poll(() => cardsOf(terminal)).toEqual(['STATUS: Live'])

  await shop.switchOff()
  await restart()
  expect(await terminal.answer('Ok')).toContain('no Terminal Server to select')
  // The remembered shop keeps its card while it is switched off; only the status changes.
  await expect.poll(() => cardsOf(terminal)).toEqual(['STATUS: Offline'])
  expect(await shell.page.getByRole('button', { name: 'Back' }).count()).toBe(0)

  await shop.switchOn('127.0.0.2')
  await restart()
  await terminal.sees('My Shops')
  // While the search runs, a second card for the new address could still turn up. Counting after
  // it has ended makes the single card below mean something.
  await terminal.page.getByText('Looking for shops').waitFor({ state: 'hidden' })
  await expect.poll(() => cardsOf(terminal)).toEqual(['STATUS: Live'])
  await terminal.press('Green Basket')
  await terminal.signIn('admin')
})
