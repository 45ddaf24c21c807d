// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { effectScope } from 'vue'
import { createTestServices } from '../../../test/harness/testServices'
import { useUnfinished } from '../unfinished'

/**
 * One set of services serves all tests here, so the key memory, the takers and the open popups
 * carry over from one test to the next.
 */
const services = createTestServices()
const { popups, scanner } = services
scanner.catchScans()

/**
 * `scannedInWindow`, `focusSearch` and `entered` are optional for a taker. All are given here, so
 * a test can also prove that one was not called.
 */
const taker = { scanned: vi.fn(), scannedInWindow: vi.fn(), focusSearch: vi.fn(), entered: vi.fn() }
const pressed = vi.fn()
/**
 * Time in ms that the sent keys claim to have. It only grows, as the scanner compares each key
 * with the one before, even across tests.
 */
let clock = 0
let leave: () => void

beforeEach(() => {
  vi.clearAllMocks()
  // A second's pause makes the first key of a test begin something new, whatever the last test has
  // typed.
  clock += 1000
  document.body.innerHTML = `
    <input id="amount" value="40"><input id="secret" type="password"><button id="button"></button><input id="search" data-takes-scans>
    <div class="q-dialog"><button id="answer"></button></div>`
  // Counts each Enter that gets as far as the body. One that the scanner has stopped in the
  // capture phase on `window` does not arrive.
  document.body.onkeydown = ({ key }) => void (key === 'Enter' && pressed())
  leave = scanner.add(taker)
})
afterEach(() => leave())

const find = (id: string) => document.querySelector<HTMLInputElement>(`#${id}`)!

interface Hand {
  /** From one key to the next. */
  gapMs: number
  /** A finger is still down when the next one comes. */
  overlaps?: boolean
  /**
   * Marks the events as repeats. Each then begins something new, so no code builds up even at 30
   * ms.
   */
  isHeld?: boolean
}
/**
 * 8 ms is under both limits, so even one figure counts as a code. 45 ms is under 50 but not under
 * 30, so it takes more than three characters. 120 ms is over both.
 */
const SCANNER: Hand = { gapMs: 8 }
const SLOW_SCANNER: Hand = { gapMs: 45 }
const HAND: Hand = { gapMs: 120 }

function type(id: string, keys: string[], { gapMs, isHeld: repeat, overlaps }: Hand = SCANNER): void {
  const field = find(id)
  field.focus()
  const send = (type: string, key: string) => {
    // The browser would stamp the event with the real time, so `timeStamp` is overridden with the
    // test's clock.
    const event = new KeyboardEvent(type, { key, code: key, repeat, bubbles: true, cancelable: true })
    Object.defineProperty(event, 'timeStamp', { value: clock })
    return field.dispatchEvent(event)
  }
  keys.forEach((key, index) => {
    // The clock moves before the key goes down, and the release bears the same time. The gap is
    // thus measured from press to press.
    clock += gapMs
    const isLetThrough = send('keydown', key)
    // The earlier key is released only after this one is down, so the scanner still sees it as
    // held and starts afresh. The last key is never released.
    if (overlaps && index) send('keyup', keys[index - 1])
    if (!overlaps) send('keyup', key)
    // Sent events type nothing by themselves. The character is added only if nobody prevented the
    // key, and after the scanner has noted the old value.
    if (isLetThrough && field.matches('input') && key.length === 1) field.value += key
  })
}

const scan = (code: string) => [...code, 'Enter']

it.each([
  ['over an amount', 'amount', '8901234', SCANNER, { code: '8901234' }],
  ['of a short code', 'amount', '5', SCANNER, { code: '5' }],
  ['by a slow scanner', 'amount', '8901234', SLOW_SCANNER, { code: '8901234' }],
  ['while a button has the focus', 'button', 'AB 1234', SCANNER, { code: 'AB 1234' }],
  ['while a question is open', 'answer', '8901234', SCANNER, { codeInWindow: '8901234' }]
])('catches a scan %s', (_what, id, code, speed, { code: taken, codeInWindow }: Record<string, string>) => {
  // The second Enter is that of scanners which send two ends. It yields an empty code, which is
  // stopped and given to nobody.
  type(id, [...scan(code), 'Enter'], speed)
  expect(taker.scanned.mock.calls).toEqual(taken ? [[taken]] : [])
  expect(taker.scannedInWindow.mock.calls).toEqual(codeInWindow ? [[codeInWindow]] : [])
  expect(pressed).not.toHaveBeenCalled()
  expect(find('amount').value).toBe('40')
})

it.each([
  ['types an amount', '1250', HAND],
  ['types fast, with several fingers', '1250', { gapMs: 40, overlaps: true }],
  ['types a figure and Enter in one go', '5', { gapMs: 35 }],
  ['holds a key', '0000', { gapMs: 30, isHeld: true }]
])('leaves a hand alone that %s', (_what, text, speed) => {
  // At 35 ms the Enter after "5" still belongs to the same run, but one character with a gap of 30
  // ms or more is no code. In the other rows each key, Enter included, begins anew.
  type('amount', scan(text), speed)
  expect([find('amount').value, pressed.mock.calls.length]).toEqual([`40${text}`, 1])
  expect(taker.scanned).not.toHaveBeenCalled()
})

it('takes back only what the scanner has typed', () => {
  type('amount', ['5'], HAND)
  // The pause makes the scan's first key begin anew, so the field is noted as "405" and goes back
  // to that. Without it the 5 would become part of the code.
  clock += 200
  type('amount', scan('8901234'))
  expect(find('amount').value).toBe('405')
})

it('gives a field that takes codes the code alone, and its Enter', () => {
  type('search', ['m', 'i'], HAND)
  clock += 200
  // The field holds "mi8901234" when the first Enter comes, and is then filled with the code
  // alone. That Enter passes, the second is stopped: hence one press.
  type('search', [...scan('8901234'), 'Enter'])
  expect([find('search').value, pressed.mock.calls.length]).toEqual(['8901234', 1])
  expect(taker.scanned).not.toHaveBeenCalled()
})

it('lets only a hand work a drop-down by its letters, and loses none of them', async () => {
  const typed: string[] = []
  find('button').onkeydown = ({ key }) => void typed.push(key)
  type('button', scan('8901234'))
  clock += 200
  type('button', ['k', 'g'], { gapMs: 40, overlaps: true })
  // "k" is let go when "g" begins anew. "g" has no successor and no release, so only the real 200
  // ms timer lets it go, and the test has to wait.
  await vi.waitFor(() => expect(typed).toEqual(['k', 'g']))
})

it('tells in one message which codes nobody takes, but not what was meant for a password', async () => {
  leave()
  for (const [id, code] of [
    ['amount', '8901234'],
    ['secret', 'hush-hush'],
    ['amount', '8905678']
  ]) {
    type(id, scan(code))
    clock += 200
  }
  // The advice was settled by the first refusal, when there was no taker, so a new one doesn't
  // change the text. `afterEach` gets a valid function to call again.
  leave = scanner.add(taker)
  const [{ choose, text }] = popups.open
  expect((text as () => string)()).toBe('8901234, What was typed, 8905678 were not taken. This page takes no codes.')
  choose('Close')
  // The list of refused codes is emptied only after the message has closed. Left open, it would
  // also count as a window in the next test.
  await vi.waitFor(() => expect(popups.open).toEqual([]))
})

it('tells whom a wrong figure on the page stops to correct that first, not to close a window', async () => {
  const page = effectScope()
  // `useUnfinished` runs in a scope of its own, in place of a component's. Stopping the scope ends
  // what was registered in it.
  page.run(() =>
    useUnfinished(
      () => find('secret'),
      () => false
    )
  )
  type('amount', scan('8901234'))
  await vi.waitFor(() => expect(popups.open).toHaveLength(1))
  const [{ choose, text }] = popups.open
  expect((text as () => string)()).toContain('8901234 was not taken. Correct what is marked')
  expect(taker.scanned).not.toHaveBeenCalled()
  choose('Close')
  page.stop()
})

it('leads to the search whoever types where nothing takes it', () => {
  type('button', ['s'], HAND)
  // None of these leads to the search: a space is handled before characters, and Enter and Tab are
  // no single characters.
  type('button', [' ', 'Enter', 'Tab'], HAND)
  type('amount', ['5'], HAND)
  type('answer', ['x'], HAND)
  expect(taker.focusSearch).toHaveBeenCalledOnce()
})

it('leads on by Enter also in the moment when nothing has the focus', () => {
  type('button', ['Enter'], HAND)
  expect(taker.entered).not.toHaveBeenCalled()
  // Sent straight to the body, as `type` would give an element the focus first. `entered` is
  // called only if the body itself is the target.
  document.body.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', bubbles: true }))
  expect(taker.entered).toHaveBeenCalledOnce()
})
