// @vitest-environment happy-dom
import { effectScope, type EffectScope } from 'vue'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { useScanner } from './useScanner'

const scanned = vi.fn()
const focusSearch = vi.fn()
const entered = vi.fn()
const pressed = vi.fn()
let scope: EffectScope
let clock = 0

beforeEach(() => {
  vi.clearAllMocks()
  document.body.innerHTML = `
    <input id="quantity"><button id="button"></button>
    <div class="search-field"><input id="search"></div>
    <div class="q-dialog"><button id="answer"></button></div>`
  // Stands in for whatever Enter would set off on the page. The scanner listens on the window in
  // the capture phase, so it can stop the key before it gets here.
  document.body.onkeydown = ({ key }) => void (key === 'Enter' && pressed())
  // `useScanner` takes its listener off when its scope is disposed. Without the stop after each
  // test, old listeners would go on reporting to the same mocks.
  scope = effectScope()
  scope.run(() => useScanner({ entered, focusSearch, scanned }))
})
afterEach(() => scope.stop())

function type(id: string, keys: string[], gapMs: number): void {
  const target = document.querySelector<HTMLInputElement>(`#${id}`)!
  for (const key of keys) {
    const event = new KeyboardEvent('keydown', { key, bubbles: true, cancelable: true })
    // The gap between keys decides what a scan is, so the time stamp is set by hand and doesn't
    // depend on how fast the test runs.
    Object.defineProperty(event, 'timeStamp', { value: (clock += gapMs) })
    target.dispatchEvent(event)
    // Dispatched key events type nothing by themselves. The text has to be in the field before
    // Enter, when a scan is taken out of it again.
    if (target.matches('input') && key.length === 1) target.value += key
  }
}

const CODE = [...'8901234']
/**
 * One lies below the longest gap of 50 ms that a scan may have, the other above it.
 */
const [SCANNER_MS, HAND_MS] = [8, 120]

it.each([
  ['a scan over a quantity', 'quantity', SCANNER_MS, { code: '8901234', isPressed: false, left: '' }],
  ['a scan while a button has the focus', 'button', SCANNER_MS, { code: '8901234', isPressed: false }],
  ['a scan in the search box, which takes it itself', 'search', SCANNER_MS, { isPressed: true, left: '8901234' }],
  ['a scan while a question is open', 'answer', SCANNER_MS, { isPressed: false }],
  ['a quantity typed by hand', 'quantity', HAND_MS, { isPressed: true, left: '8901234' }]
])('%s', (_what, id, gapMs, { code, isPressed, left }: { code?: string; isPressed: boolean; left?: string }) => {
  clock += 1000
  type(id, [...CODE, 'Enter'], gapMs)
  // In the open window no code is reported, as no `scannedInWindow` was given, yet Enter is still
  // kept from the button.
  expect(scanned.mock.calls).toEqual(code ? [[code]] : [])
  expect(pressed).toHaveBeenCalledTimes(isPressed ? 1 : 0)
  if (left !== undefined) expect(document.querySelector<HTMLInputElement>(`#${id}`)!.value).toBe(left)
})

it('leads to the search whoever types where nothing takes it', () => {
  type('button', ['s'], HAND_MS)
  // A blank may press the focused button, and Enter and Tab are no characters, so only the s
  // before them leads to the search.
  type('button', [' ', 'Enter', 'Tab'], HAND_MS)
  type('quantity', ['5'], HAND_MS)
  type('answer', ['x'], HAND_MS)
  expect(focusSearch).toHaveBeenCalledOnce()
})

it('leads on by Enter also in the moment when nothing has the focus', () => {
  type('button', ['Enter'], HAND_MS)
  expect(entered).not.toHaveBeenCalled()
  document.body.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', bubbles: true }))
  expect(entered).toHaveBeenCalledOnce()
})
