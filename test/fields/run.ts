/**
 * Types into the fields of every form as people do, goes on, and looks for each value in the calls that follow.
 *
 *   npm run fields -- [forms] [fields] [ways]     each a regular expression
 *
 * With forms alone each is filled as a whole: "^till" takes a minute. With fields each is typed into by itself, in every
 * way of `ways.ts` or in those named: "^till: cart" . "twice|enter".
 *
 *   sent     the value is in a call
 *   refused  it is not, and words on the screen or a locked button said so: read them
 *   LOST     it is not, and nothing was said, or the field held something else than what was typed
 *   BROKEN   the form could not be filled, so nothing is known. A picture of it lies in the system's temporary folder
 *
 * The last two fail the run. HANDS=2 works at so many devices side by side, PHONE=1 at phones, COMMA=1 in a shop that
 * writes 17,5. Another form is an entry below `forms/`.
 */
import { setTimeout as sleep } from 'node:timers/promises'
import type { AppType } from '../../store-server/appTypes'
import { takeFaults } from '../harness/faults'
import type { BrowserShop } from '../harness/browserShop'
import { oneLine, openDevice, openShop, type FieldDevice } from './device'
import { fillForm, positionsOf, type Filling, type Outcome } from './fillForm'
import type { Form } from './form'
import { forms } from './forms'
import { ways, type WayName } from './ways'

const [, , wantedForms = '', wantedFields, wantedWays = ''] = process.argv
const HANDS = Number(process.env.HANDS ?? 2)
/** Devices that load the client at once are slow. */
const BETWEEN_HANDS_MS = 3000

type Verdict = Outcome['verdict'] | 'BROKEN'
const counts: Record<Verdict, number> = { sent: 0, refused: 0, LOST: 0, BROKEN: 0 }

function tell(verdict: Verdict, text: string): void {
  counts[verdict]++
  console.log(`${verdict.padEnd(7)} ${text}`)
}

async function fillingsOf(device: FieldDevice, form: Form): Promise<Filling[]> {
  const buttons = form.go ?? [undefined]
  if (wantedFields === undefined) return buttons.map(go => ({ form, go, way: 'again' }))
  const positions = await positionsOf(device, form, new RegExp(wantedFields))
  const chosenWays = (Object.keys(ways) as WayName[]).filter(way => new RegExp(wantedWays).test(way))
  return positions.flatMap(position => buttons.flatMap(go => chosenWays.map(way => ({ form, go, position, way }))))
}

/** A busy machine may spoil a try. What is wrong is wrong twice. */
async function fill(device: FieldDevice, name: string, filling: Filling): Promise<void> {
  const first = await fillForm(device, filling).catch(() => undefined)
  const isSound = first?.every(({ verdict }) => verdict !== 'LOST')
  const how = `${filling.way}${filling.go ? ` → ${String(filling.go)}` : ''}`
  for (const { label, note, typed, verdict } of isSound ? first! : await fillForm(device, filling))
    tell(verdict, `${name}: ${label} = ${typed} [${how}] ${note}`)
}

async function sweep(device: FieldDevice, name: string, form: Form): Promise<void> {
  try {
    for (const filling of await fillingsOf(device, form)) await fill(device, name, filling)
  } catch (error) {
    const picture = await device.screenshot(name.replace(/\W+/g, '-')).catch(() => 'no picture')
    tell('BROKEN', `${name}: ${oneLine(String(error)).slice(0, 300)} (${picture})`)
  }
}

const shops = new Map<AppType, Promise<BrowserShop>>()

function shopOf(appType: AppType): Promise<BrowserShop> {
  if (!shops.has(appType)) shops.set(appType, openShop(appType))
  return shops.get(appType)!
}

const left = Object.entries(forms).filter(([name]) => new RegExp(wantedForms).test(name))

async function work(hand: number): Promise<void> {
  await sleep(hand * BETWEEN_HANDS_MS)
  const devices = new Map<AppType, FieldDevice>()
  for (let next = left.shift(); next; next = left.shift()) {
    const [name, form] = next
    const { appType = 'retail' } = form
    if (!devices.has(appType)) devices.set(appType, await openDevice(await shopOf(appType)))
    await sweep(devices.get(appType)!, name, form)
  }
}

try {
  await Promise.all(Array.from({ length: HANDS }, (_, hand) => work(hand)))
} finally {
  for (const shop of shops.values()) await (await shop).close()
}
const faults = takeFaults()
for (const fault of faults) console.log(`error   ${fault}`)
console.log(`${Math.round(process.uptime())} s: ${JSON.stringify(counts)}`)
process.exit(counts.LOST || counts.BROKEN || faults.length || !counts.sent ? 1 : 0)
