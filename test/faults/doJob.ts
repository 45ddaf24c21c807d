/**
 * A person at a device: looks, acts, looks again. People repeat what has failed, and enter a job again
 * that ended without a receipt, unless they are told that it is, or may be, stored.
 */
import type { Device } from './device'
import type { Sight } from './inPage'
import type { Books, Hands, Visit } from './kindOfWrite'
import { KNOWS_CALL_KEYS, type Store } from './storeProcess'

/** Room for two logins and a restart of the store server, on a busy machine. */
export const LONGEST_JOB_MS = 180_000
const IS_VERBOSE = Boolean(process.env.VERBOSE)

interface Progress {
  isDone: boolean
  refusals: number
  /** Sent by the last step: the screen has not answered it before they have ended. */
  scansDue: number
}

export async function doJob(device: Device, visit: Visit, store: Store, readBooks: () => Promise<Books>) {
  const { link, page, press, settled, user } = device
  const { job, kind } = visit
  const kills = store.kills
  const progress: Progress = { isDone: false, refusals: 0, scansDue: 0 }
  const isInBooks = async () => job.isStored(await readBooks())
  const hands = handsOf(device, visit, store, progress, isInBooks)
  const goHome = () => page.evaluate("location.hash = '#/app/permitted_modules'")
  link.visit = visit

  const steps: Record<string, (sight: Sight) => Promise<unknown>> = {
    changing: () => store.untilRunning().then(link.reload),
    shops: () => store.untilRunning().then(() => press('CLICK TO CONNECT')),
    async login() {
      await page.getByLabel('Username:').fill(user)
      await page.getByLabel('Password:').fill(user)
      await press('Login')
    },
    home: () => press(kind.tile),
    async popup({ text, buttons }) {
      if ((kind.lastQuestion ?? /^Confirm/).test(text)) return hands.pressToWrite('Ok', 'completion')
      visit.told.push(text.replace(/ (Close|Ok)$/i, ''))
      if (kind.storedText.test(text)) progress.isDone = !/\bmay\b/.test(text) || (await isInBooks())
      else if (!/not Connected|session has ended|answer|in a moment/i.test(text)) progress.refusals++
      await store.untilRunning()
      await press(buttons.at(-1)!)
    },
    ...job.steps(hands)
  }

  let sight = await settled()
  for (const end = Date.now() + LONGEST_JOB_MS; !progress.isDone || ['popup', 'receipt'].includes(sight.screen);) {
    if (IS_VERBOSE) console.log(user, visit.number, sight.screen, JSON.stringify(sight.cart), sight.text.slice(0, 90))
    if (Date.now() > end) {
      visit.isGivenUp = !progress.isDone
      visit.told.push(`(gave up on the screen "${sight.screen}")`)
      link.reload()
      break
    }
    // A page that reloads under the hand ends the step, not the day.
    await (steps[sight.screen] ?? goHome)(sight).catch((error: Error) => IS_VERBOSE && console.log(user, error.message))
    sight = await settled(sight, progress.scansDue)
    progress.scansDue = 0
  }
  visit.sawKill = store.kills > kills || visit.told.some(text => text.includes('session has ended'))
}

function handsOf(
  { link, page, press }: Device,
  { fault }: Visit,
  store: Store,
  progress: Progress,
  isInBooks: Hands['isInBooks']
): Hands {
  const isDoubleDue = () => fault?.step === 'completion' && fault.kind.startsWith('double') && !fault.hasStruck

  async function finishAndStay(): Promise<boolean> {
    const mayBeRepeated = fault?.kind === 'connectionReset' && !KNOWS_CALL_KEYS && !progress.isDone
    progress.isDone = true
    if (mayBeRepeated) await page.waitForSelector('.popup-window', { timeout: 4000 }).catch(() => {})
    return mayBeRepeated
  }

  return {
    page,
    press,
    async pressToWrite(button, step) {
      const due = fault?.step === step && !fault.hasStruck ? fault : undefined
      if (due?.kind === 'reloadBefore' || due?.kind === 'killBefore') due.hasStruck = true
      if (due?.kind === 'reloadBefore') return link.reload()
      if (due?.kind === 'killBefore') store.crash()
      await press(button, due?.kind.startsWith('double') ? due : undefined)
    },
    pressToAsk: button => press(button, isDoubleDue() ? { ...fault! } : undefined),
    async scan(codes) {
      progress.scansDue = codes.length
      await page.evaluate("document.querySelector('.item-search input').focus()")
      for (const code of codes) {
        await page.keyboard.insertText(code)
        await page.keyboard.press('Enter')
      }
    },
    isStuck: () => progress.refusals > 1,
    async startAnew({ buttons }) {
      if (buttons.includes('Back')) await press('Back')
      else await page.evaluate("location.hash = '#/app/permitted_modules'")
      progress.refusals = 0
    },
    isInBooks,
    finishAndStay,
    async closeReceipt() {
      if (!(await finishAndStay())) await press('Close')
    },
    finish() {
      progress.isDone = true
      // The second press on the button may have answered the question too.
      if (isDoubleDue()) fault!.hasStruck = true
    }
  }
}
