/** One device of the shop, behind its own bad network. */
import { setTimeout as sleep } from 'node:timers/promises'
import type { Browser } from 'playwright-core'
import { pagesPath } from '../../store-server/clientPages'
import { exposeServices } from '../bench/setup/clientInPage'
import { sendScan } from '../harness/roadDevice'
import { faultyLink } from './faultyLink'
import { look, nameOf, reach, untilSettled, watchTraffic, type Sight } from './inPage'
import type { KindOfWrite, StoredDocument } from './kindOfWrite'
import type { Fault } from './plan'
import { HOST, type Store } from './storeProcess'

/** Three devices load the client at once, perhaps on a busy machine. */
const LONGEST_LOAD_MS = 60_000

export type Device = Awaited<ReturnType<typeof openDevice>>

export async function openDevice(browser: Browser, store: Store, user: string, kinds: KindOfWrite[]) {
  const link = await faultyLink(store)
  const page = await (
    await browser.newContext({ viewport: { width: 1280, height: 800 }, reducedMotion: 'reduce' })
  ).newPage()
  const pageErrors: string[] = []
  // The latest reload, which others await before they touch the page. It never rejects, because a
  // failed reload falls back to opening the address and the last catch swallows the rest.
  let reloading: Promise<unknown> = Promise.resolve()
  page.on('pageerror', error => pageErrors.push(error.message))
  page.setDefaultTimeout(5000)
  // Joins the screens of all kinds into one table of names and selectors; if two kinds share a
  // name, the later one wins.
  const screens = Object.fromEntries(kinds.flatMap(kind => Object.entries(kind.screens)))
  // The compiler names functions through a helper that the page lacks.
  await page.addInitScript(
    `globalThis.__name = value => value; globalThis.ownScreens = ${JSON.stringify(screens)}; globalThis.look = ${String(look)}; globalThis.nameOf = ${String(nameOf)}; (${String(watchTraffic)})()`
  )
  // The port is the link's and not the store's, so that the page's traffic passes through the
  // faults.
  const open = () => page.goto(`http://${HOST}:${link.port}${pagesPath(store.appType)}`, { timeout: LONGEST_LOAD_MS })
  // Returns at once, since the relay calls it in the middle of a request. If the store is down,
  // the page is opened anew when it runs again.
  link.reload = () =>
    void (reloading = page.reload({ timeout: LONGEST_LOAD_MS }).catch(() =>
      store
        .untilRunning()
        .then(open)
        .catch(() => {})
    ))
  link.scan = () => void sendScan(page, link.visit!.job.earlyScan).catch(() => {})
  await open()

  // A reload in the middle of the look makes the evaluation fail, so it is tried again once the
  // reload has ended. After three failures the screen counts as "changing", which `doJob` answers
  // with another reload.
  async function settled(before?: Sight, scans = 0): Promise<Sight> {
    for (let attempt = 0; attempt < 3; attempt++) {
      await reloading
      const sight = await page.evaluate(untilSettled, { before, scans }).catch(() => undefined)
      if (sight) return sight
    }
    return { screen: 'changing', text: '', cart: {}, buttons: [] }
  }

  /** Double presses come from the real mouse or keyboard, and hit whatever is there at the second time. */
  async function press(button: string, double?: Fault): Promise<void> {
    const how: 'click' | 'focus' | 'aim' = !double ? 'click' : double.kind === 'doubleEnter' ? 'focus' : 'aim'
    const spot = await page.evaluate(reach, { name: button, how })
    // A single press has already been done in the page. If the button was not found, a double
    // press is left out too, and its fault stays due.
    if (!spot || !double) return
    const hit = () => (how === 'focus' ? page.keyboard.press('Enter') : page.mouse.click(spot.x, spot.y))
    await hit()
    // A timing of 0.5 puts 100 ms between the two presses.
    await sleep(double.timing * 200)
    await hit()
    double.hasStruck = true
  }

  /** How many of the server's documents the device lacks or holds in another revision. */
  async function replicaLag(documents: StoredDocument[]): Promise<number> {
    await reloading
    await exposeServices(page)
    const read =
      "client.tendrikPouchSvc.getThisLocalPouchDB('maindb')?.allDocs().then(({ rows }) => rows.map(row => row.id + row.value.rev)) ?? []"
    const held = new Set(await page.evaluate<string[]>(read))
    const wanted = documents.map(({ _id, _rev }) => _id + _rev)
    // The first number counts documents that are missing or in another revision, the second those
    // the device has too many of. With 10 wanted, 9 of them held gives 1; all 10 and 2 more gives
    // 2.
    return Math.max(wanted.filter(revision => !held.has(revision)).length, held.size - wanted.length)
  }

  return { link, page, pageErrors, press, replicaLag, settled, user }
}
