/** A road's device that also knows what it has sent, and when it has nothing left to do. */
import { setTimeout as sleep } from 'node:timers/promises'
import type { Locator, Page, Request } from 'playwright-core'
import type { AppType } from '../../store-server/appTypes'
import { demonstrationOf } from '../../store-server/demoData'
import { COUNTER, openBrowserShop, PHONE, type BrowserShop } from '../harness/browserShop'
import { PATIENCE_MS } from '../harness/patience'
import { roadDevice, type Name, type RoadDevice } from '../harness/roadDevice'
import { COMMA } from './field'

export interface FieldDevice extends RoadDevice {
  /** Calls to the store server, and mails. Whoever wants to know what follows empties it first. */
  calls: Request[]
  /** The cart is a screen of its own. */
  isPhone: boolean
  rest(): Promise<void>
  /** Presses each, and waits for what comes of it. */
  tap(...names: Name[]): Promise<void>
  has(button: Name): Promise<boolean>
  /** Says yes to each question and closes each message. Gives what they said. */
  answerPopups(): Promise<Popup[]>
  /** The home screen, whatever is open. */
  home(): Promise<void>
}

export interface Popup {
  text: string
  isQuestion: boolean
}

const QUIET_MS = 300
const SPINNERS = '.q-btn .q-spinner, .q-loading'
const MOST_POPUPS = 4
const LONGEST_ANSWER_MS = 5000
const MOST_WINDOWS = 8

export const topmost = (page: Page): Locator => page.locator('body, .q-dialog').filter({ visible: true }).last()
export const oneLine = (text: string): string => text.replace(/\s+/g, ' ').trim()

export async function openShop(appType: AppType): Promise<BrowserShop> {
  const data = await demonstrationOf(appType).documents()
  const settings = data.coredb!.find(document => 'salesConfig' in document)
  if (COMMA) Object.assign(settings!, { decimalPoint: { value: ',' }, thousandsSeparator: { value: '.' } })
  return openBrowserShop({ appType, data })
}

export async function openDevice(shop: BrowserShop): Promise<FieldDevice> {
  const page = await shop.openPage(process.env.PHONE ? PHONE : COUNTER)
  // The compiler names functions through a helper that the page lacks.
  await page.evaluate('globalThis.__name = value => value')
  await page.route(/\/sendEmail/, route =>
    route.fulfill({ status: 200, headers: { 'access-control-allow-origin': '*' } })
  )
  const road = roadDevice(page, shop)
  const device: FieldDevice = {
    ...road,
    ...watchCalls(page),
    isPhone: Boolean(process.env.PHONE),
    async tap(...names) {
      for (const name of names) await road.press(name).then(device.rest)
    },
    async has(name) {
      const buttons = topmost(page).getByRole('button', { name })
      return (await buttons.filter({ visible: true }).count()) > 0
    },
    answerPopups: () => answerPopups(device),
    async home() {
      const windows = page.locator('.q-dialog, .q-menu').filter({ visible: true })
      for (let closed = 0; closed < MOST_WINDOWS; closed++) {
        await device.answerPopups()
        if (!(await windows.count())) break
        await device.keys('Escape')
      }
      await road.openAddress('app.permitted_modules')
      await device.rest()
      await device.answerPopups()
    }
  }
  await device.signIn('admin')
  return device
}

function watchCalls(page: Page): Pick<FieldDevice, 'calls' | 'rest'> {
  const calls: Request[] = []
  const underWay = new Set<Request>()
  let lastEnd = 0
  page.on('request', request => {
    const isCall = request.headers().mappsessionid || request.url().includes('/sendEmail')
    if (!isCall || /socket\.io|pingtest/.test(request.url())) return
    calls.push(request)
    underWay.add(request)
  })
  const finish = (request: Request) => {
    if (underWay.delete(request)) lastEnd = performance.now()
  }
  page.on('requestfinished', finish)
  page.on('requestfailed', finish)

  async function rest(): Promise<void> {
    const spinners = page.locator(SPINNERS).filter({ visible: true })
    const end = performance.now() + PATIENCE_MS
    // What was just done may begin a call a little later.
    await sleep(QUIET_MS)
    while (underWay.size || performance.now() - lastEnd < QUIET_MS || (await spinners.count())) {
      if (performance.now() > end) throw new Error('The client does not come to rest')
      await sleep(50)
    }
  }
  return { calls, rest }
}

async function answerPopups({ page, rest }: FieldDevice): Promise<Popup[]> {
  const said: Popup[] = []
  const popups = page.locator('[role=alertdialog] .popup-window').filter({ visible: true })
  while (said.length < MOST_POPUPS && (await popups.count())) {
    const popup = popups.last()
    const buttons = popup.locator('button')
    said.push({ text: oneLine(await popup.innerText()), isQuestion: (await buttons.count()) > 1 })
    const yes = popup.locator('.popup-positive')
    // Some close by themselves meanwhile.
    const answer = ((await yes.count()) ? yes : buttons).first()
    await answer.click({ timeout: LONGEST_ANSWER_MS }).catch(() => {})
    await rest()
  }
  return said
}
