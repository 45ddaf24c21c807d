/** What a person does at one device. Each step waits for its control, and looks for it in the topmost window only. */
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import type { JSHandle, Locator, Page } from 'playwright-core'
import type { App } from 'vue'
import { screenStates, type StateName } from '../../src/core/screenStates'
import type { Services } from '../../src/core/services'
import { barriersOf } from './barriers'
import { signIn, typeOver, type BrowserShop } from './browserShop'
import { hasCaughtUp, marksOf } from './caughtUp'
import { waitUntil } from './patience'

/** A text is taken as the whole name where a control has it, else as a part of it. */
export type Name = string | RegExp

export interface RoadDevice {
  page: Page
  /** Ends at the home screen with the lists filled. */
  signIn(user: string, password?: string): Promise<void>
  /** Waits until the lists show what the server holds now. */
  caughtUp(): Promise<void>
  /** The client's services in the page: `(await device.services()).evaluate(services => …)`. */
  services(): Promise<JSHandle<Services>>
  /** The client once more in the same browser, before the login. */
  newTab(): Promise<RoadDevice>
  openTile(name: string): Promise<void>
  /** As if the screen's address were typed. */
  openAddress(state: StateName): Promise<void>
  /** Replaces, key by key, what stands in the field with this label or placeholder. */
  type(label: Name, text: string): Promise<void>
  /** A button, tab, entry of a menu or list, check box or switch. */
  press(name: Name): Promise<void>
  choose(dropDown: Name, option: Name): Promise<void>
  /** Keys for whatever has the focus, once no window moves: "Enter", "Escape", "Control+s". */
  keys(...keys: string[]): Promise<void>
  /** What a scanner sends: the code and Enter, to whatever has the focus. */
  scan(code: string): Promise<void>
  /** Presses this button of a popup and waits until it has gone. Gives its text. */
  answer(button: string): Promise<string>
  sees(text: Name): Promise<void>
  /** Waits until no window is open. */
  windowsClosed(): Promise<void>
  /** Fails for whatever axe-core finds serious or critical in what is on show. */
  checkAccess(): Promise<void>
  /** Gives the file, which is in the system's temporary folder. */
  screenshot(name: string): Promise<string>
}

/** Keys that follow each other faster are taken for a scanner's. */
const HAND_PAUSE_MS = 60

const ROLES = ['button', 'tab', 'menuitem', 'option', 'checkbox', 'radio', 'switch', 'link'] as const

export function roadDevice(page: Page, shop: Pick<BrowserShop, 'server'>): RoadDevice {
  const pressable = (name: Name) =>
    find(page, name, (within, exact) =>
      ROLES.map(role => within.getByRole(role, { name, exact })).reduce(
        (all, next) => all.or(next),
        within.locator('.q-item--clickable').getByText(name, { exact })
      )
    )
  const field = (label: Name, kind: string) =>
    find(page, label, (within, exact) =>
      within.getByLabel(label, { exact }).or(within.getByPlaceholder(label, { exact })).and(page.locator(kind))
    )

  const device: RoadDevice = {
    page,
    async signIn(user, password) {
      await signIn(page, user, password)
      await device.caughtUp()
    },
    async caughtUp() {
      const services = await device.services()
      await waitUntil('the lists have come', async () => services.evaluate(hasCaughtUp, await marksOf(shop.server)))
    },
    services: () => page.evaluateHandle(servicesOfPage),
    async newTab() {
      const tab = await page.context().newPage()
      await tab.goto(page.url().split('#')[0])
      return roadDevice(tab, shop)
    },
    async openTile(name) {
      const tiles = page.locator('.dashboard-tile')
      await tiles.getByText(name, { exact: true }).click()
      await atRest(page)
    },
    async openAddress(state) {
      const path = screenStates[state].url ?? `/${state.slice('app.'.length)}`
      await page.evaluate(hash => void (location.hash = hash), `/app${path}`)
      await atRest(page)
    },
    async type(label, text) {
      const entry = await field(label, 'input, textarea')
      // Dates are typed in an order that depends on the machine's language.
      const isDate = /^(date|time|month)/.test((await entry.getAttribute('type')) ?? '')
      await (isDate ? entry.fill(text) : typeOver(entry, text))
    },
    press: async name => (await pressable(name)).click(),
    async choose(dropDown, option) {
      const entry = await field(dropDown, '.q-select *')
      await entry.locator('xpath=ancestor::*[contains(@class, "q-field__control ")]').click()
      await (await find(page, option, (_, exact) => page.getByRole('option', { name: option, exact }))).click()
    },
    async keys(...keys) {
      for (const key of keys) {
        await page.waitForTimeout(HAND_PAUSE_MS)
        await atRest(page)
        await page.keyboard.press(key)
      }
    },
    async scan(code) {
      await atRest(page)
      await page.waitForTimeout(HAND_PAUSE_MS)
      await sendScan(page, code)
    },
    async answer(button) {
      const own = page.getByRole('button', { name: button, exact: true })
      await atRest(page)
      const popup = await page.getByRole('alertdialog').filter({ has: own }).last().elementHandle()
      const text = await popup.innerText()
      await device.press(button)
      await popup.waitForElementState('hidden')
      return text
    },
    sees: text => page.getByText(text).filter({ visible: true }).first().waitFor(),
    windowsClosed: () => page.locator('.q-dialog').first().waitFor({ state: 'detached' }),
    async checkAccess() {
      await atRest(page)
      const barriers = await barriersOf(page)
      if (barriers.length > 0) throw new Error(`Not everybody can use this:\n\n${barriers.join('\n\n')}`)
    },
    async screenshot(name) {
      const path = join(tmpdir(), 'road-screenshots', `${name}.png`)
      await page.screenshot({ path, animations: 'disabled' })
      return path
    }
  }
  return device
}

async function find(page: Page, name: Name, inside: (within: Locator, exact: boolean) => Locator): Promise<Locator> {
  const topmost = page.locator('body, .q-dialog, .q-menu').filter({ visible: true }).last()
  const [whole, part] = [true, false].map(exact => inside(topmost, exact).filter({ visible: true }).first())
  await waitUntil(`the topmost window has "${String(name)}"`, async () => {
    await atRest(page)
    return part.count()
  })
  return (await whole.count()) > 0 ? whole : part
}

/** Each key carries its time, so that a busy machine does not make a hand of the scanner. */
export async function sendScan(page: Page, code: string): Promise<void> {
  const session = await page.context().newCDPSession(page)
  const timestamp = Date.now() / 1000
  const keys = [...code].map(key => ({ key, text: key }))
  for (const { text, ...key } of [...keys, { key: 'Enter', text: '\r', windowsVirtualKeyCode: 13 }]) {
    await session.send('Input.dispatchKeyEvent', { ...key, timestamp, type: 'keyDown', text })
    await session.send('Input.dispatchKeyEvent', { ...key, timestamp, type: 'keyUp' })
  }
  await session.detach()
}

/** A window takes the focus, or gives it back, only when it has stopped moving. Once closed, its frame stays a moment. */
async function atRest(page: Page): Promise<void> {
  await page.evaluate(() => new Promise(requestAnimationFrame))
  const moving = '[class*="q-transition--"]:is([class*="-enter-active"], [class*="-leave-active"])'
  const closing = '.q-dialog:not(:has(.q-dialog__inner))'
  await page.waitForFunction(
    selector => !document.querySelector(selector),
    `:is(.q-dialog__inner, .q-menu)${moving}, ${closing}`
  )
}

function servicesOfPage(): Services {
  const { provides } = document.querySelector<Element & { __vue_app__: App }>('#app')!.__vue_app__._context
  return provides[Object.getOwnPropertySymbols(provides).find(key => key.description === 'services')!] as Services
}
