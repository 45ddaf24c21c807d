/** How people type into a field. Each way ends with the focus where it is when they go on. */
import { setTimeout as sleep } from 'node:timers/promises'
import type { FieldDevice } from './device'
import { isFigure, isTime, newValue, type FieldElement, type Kind } from './field'

export interface Hand {
  device: FieldDevice
  kind: Kind
  /** The field as it stands there now: leaving may have closed its form. */
  reach(): Promise<FieldElement>
}

/** Gives what was typed last. */
type Way = (hand: Hand) => Promise<string>

/** Keys that follow each other faster are taken for a scanner's. */
const KEY_PAUSE_MS = 70

export const ways = {
  async again(hand) {
    await press(hand)
    await leave(hand)
    await press(hand)
    return type(hand)
  },
  async twice(hand) {
    await type(hand)
    await leave(hand)
    return type(hand)
  },
  async tab(hand) {
    const typed = await type(hand)
    await hand.device.page.keyboard.press('Tab')
    return typed
  },
  async enter(hand) {
    const typed = await type(hand)
    await sleep(KEY_PAUSE_MS)
    await hand.device.page.keyboard.press('Enter')
    await hand.device.rest()
    return typed
  },
  /** No number: it must be refused. */
  async wrong(hand) {
    const typed = await type(hand)
    if (!isFigure(hand.kind)) return typed
    await hand.device.page.keyboard.type('x', { delay: KEY_PAUSE_MS })
    return `${typed}x`
  }
} satisfies Record<string, Way>

export type WayName = keyof typeof ways

/** Keys come only when the field has selected what stands in it, as they do after a hand's click. */
async function press({ device, reach }: Hand): Promise<FieldElement> {
  const field = await reach()
  await field.click()
  await device.page.evaluate(() => new Promise(resolve => setTimeout(resolve)))
  return field
}

/** As by a tap beside the field. */
async function leave({ device: { page } }: Hand): Promise<void> {
  await page.evaluate(() => (document.activeElement as HTMLElement | null)?.blur())
  await sleep(150)
}

/** Figures are typed over, as the form promises. Other texts are selected first. */
async function type(hand: Hand): Promise<string> {
  const { device, kind } = hand
  const { page } = device
  const value = newValue(kind)
  const field = await press(hand)
  // Dates are typed in an order that depends on the machine's language.
  if (isTime(kind)) await field.fill(value)
  else {
    if (!isFigure(kind)) await page.keyboard.press('ControlOrMeta+a')
    await page.keyboard.type(value, { delay: KEY_PAUSE_MS })
  }
  return value
}
