/** Opens a form, types into it, goes on, and tells what became of each value. */
import { setTimeout as sleep } from 'node:timers/promises'
import type { Locator } from 'playwright-core'
import type { Name } from '../harness/roadDevice'
import { oneLine, topmost, type FieldDevice } from './device'
import { fieldsOf, isSameText, kindOf, type FieldElement, type Kind } from './field'
import type { Form } from './form'
import { isSent } from './sentValues'
import { ways, type WayName } from './ways'

export interface Filling {
  form: Form
  way: WayName
  /** Absent: the window's main button. */
  go?: Name
  /** The only field to type into. Absent: all. */
  position?: number
}

export interface Outcome {
  verdict: 'sent' | 'refused' | 'LOST'
  label: string
  typed: string
  /** What else is to be known. */
  note: string
}

interface Entry {
  kind: Kind
  typed: string
  /** Right after it was typed, while no other field had changed it. */
  stoodAs: string
  field: FieldElement
}

export async function fillForm(device: FieldDevice, filling: Filling): Promise<Outcome[]> {
  const { calls } = device
  await openForm(device, filling.form)
  calls.length = 0
  const entries = await typeAll(device, filling)
  const values = await Promise.all(entries.map(({ field, stoodAs }) => textOf(field).catch(() => stoodAs)))
  const isIn = (position: number) => isSent(calls, entries[position].kind, values[position])
  const areAllSent = () => entries.every((_, position) => isIn(position))
  const refusal = await goOn(device, filling, areAllSent)
  const called = [...new Set(calls.map(call => new URL(call.url()).pathname.split('/').at(-1)))].join(', ')

  return entries.map(({ kind: { label }, stoodAs, typed }, position) => {
    if (!isSameText(stoodAs, typed)) return { verdict: 'LOST', label, typed, note: `it stood as "${stoodAs}"` }
    if (isIn(position)) return { verdict: 'sent', label, typed, note: '' }
    if (refusal) return { verdict: 'refused', label, typed, note: refusal }
    return { verdict: 'LOST', label, typed, note: `the calls were: ${called || 'none'}` }
  })
}

async function openForm(device: FieldDevice, form: Form): Promise<void> {
  await device.home()
  await form.open(device)
  await device.rest()
}

/** The places of the form's fields whose labels fit. */
export async function positionsOf(device: FieldDevice, form: Form, label: RegExp): Promise<number[]> {
  await openForm(device, form)
  const kinds = await Promise.all(((await fieldsOf(device.page).elementHandles()) as FieldElement[]).map(kindOf))
  return [...kinds.keys()].filter(
    position => isPartOf(form, kinds[position], position) && label.test(kinds[position].label)
  )
}

const isPartOf = ({ except, most = Infinity }: Form, { label }: Kind, position: number): boolean =>
  position < most && !/search/i.test(label) && !except?.test(label)

const textOf = (field: FieldElement) => field.evaluate(element => element.value)

async function typeAll(device: FieldDevice, { form, position: only, way }: Filling): Promise<Entry[]> {
  const { page } = device
  const elements = (await fieldsOf(page).elementHandles()) as FieldElement[]
  const kinds = await Promise.all(elements.map(kindOf))
  const entries: Entry[] = []
  for (const [position, kind] of kinds.entries()) {
    const isWanted = only === undefined ? isPartOf(form, kind, position) : position === only
    // What was typed before may have locked it or taken it away.
    const isGone = !form.reopen && !(await elements[position].isEditable().catch(() => false))
    if (!isWanted || isGone) continue

    const reach = async () => {
      if (await elements[position].isVisible()) return elements[position]
      await device.rest()
      await form.reopen?.(device)
      return (elements[position] = (await fieldsOf(page).nth(position).elementHandle()) as FieldElement)
    }
    const typed = await ways[way]({ device, kind, reach })
    const field = elements[position]
    entries.push({ kind, typed, stoodAs: await textOf(field).catch(() => typed), field })
  }
  return entries
}

/** Presses the button and does the steps that are left. Gives the words that refuse. */
async function goOn(device: FieldDevice, { form, go, way }: Filling, areAllSent: () => boolean): Promise<string> {
  if (areAllSent()) return ''
  const button = buttonOf(device, go)
  const isClosedByEnter = way === 'enter' && !(await button.count())
  const refusal = isClosedByEnter ? '' : await press(device, button)
  if (!form.finish || areAllSent()) return refusal
  try {
    await form.finish(device)
  } catch (error) {
    // After a refusal there may be no way on.
    if (refusal) return refusal
    throw error
  }
  await device.rest()
  // What the first button said was only that more is to be done.
  return (await refusals(device)) || (device.calls.length ? '' : refusal)
}

async function press(device: FieldDevice, button: Locator): Promise<string> {
  const { page, rest } = device
  const pressed = await button.elementHandle()
  await button.scrollIntoViewIfNeeded()
  const box = (await button.boundingBox())!
  // By hand: a button that is locked as soon as the field is left is pressed all the same.
  await page.mouse.move(box.x + box.width / 2, box.y + box.height / 2)
  await page.mouse.down()
  await sleep(80)
  await page.mouse.up()
  await rest()
  const isLocked = await pressed.evaluate(element => element.isConnected && element.matches(':disabled'))
  return [await refusals(device), isLocked && 'the button is locked'].filter(Boolean).join(' | ')
}

function buttonOf({ page }: FieldDevice, name?: Name): Locator {
  const mainButtons = topmost(page).locator('button:is([type=submit], .bg-primary)')
  return (name ? topmost(page).getByRole('button', { name }) : mainButtons).filter({ visible: true }).last()
}

const WORDS = '[role=alert], .form-missing, [aria-live], .q-notification, .flash-text'
const SUCCESS = /succes|created!|updated!|added to cart/i

async function refusals(device: FieldDevice): Promise<string> {
  const words = await device.page.locator(WORDS).filter({ visible: true }).allInnerTexts()
  // A question that names what was typed tells of it.
  const popups = (await device.answerPopups()).filter(({ isQuestion, text }) => !isQuestion || /Typed\d/.test(text))
  return [...words, ...popups.map(({ text }) => text)]
    .map(oneLine)
    .filter(text => text && !SUCCESS.test(text))
    .join(' | ')
}
