/**
 * A scanner types like a keyboard, into whatever has the focus, and ends with Enter. Nobody looks
 * at the screen meanwhile: a code must not become a quantity or an amount, nor press a button.
 */
import { onScopeDispose } from 'vue'

interface Keys {
  /** A code was scanned while the focus was not in the search box. */
  scanned(code: string): void
  /** The same while a window is open. Entries within `[data-takes-scans]` keep what is scanned into them. */
  scannedInWindow?(code: string): void
  /** Called when somebody types while no field has the focus. */
  focusSearch?(): void
  /** Enter by hand while nothing has the focus, as in the moment after a window has closed. */
  entered?(): void
}

/** No hand is as fast for so many characters. */
const LONGEST_GAP_MS = 50
const FEWEST_CHARACTERS = 4

export function useScanner({ entered, focusSearch, scanned, scannedInWindow }: Keys): void {
  let code = ''
  let lastKeyAt = 0

  function follow(event: KeyboardEvent): void {
    const { key, target, timeStamp } = event
    const isFast = timeStamp - lastKeyAt < LONGEST_GAP_MS
    lastKeyAt = timeStamp
    if (key === 'Enter') {
      const isScan = isFast && code.length >= FEWEST_CHARACTERS && !isSearchBox(target)
      if (isScan) take(event)
      else if (target === document.body) entered?.()
      code = ''
    } else if (isCharacter(event)) {
      code = isFast ? code + key : key
      if (!isEntry(target) && !isInWindow(target)) focusSearch?.()
    }
  }

  function take(event: KeyboardEvent): void {
    event.preventDefault()
    event.stopImmediatePropagation()
    if (event.target instanceof HTMLInputElement) takeOut(event.target, code)
    if (isInWindow(event.target)) scannedInWindow?.(code)
    else scanned(code)
  }

  window.addEventListener('keydown', follow, { capture: true })
  onScopeDispose(() => window.removeEventListener('keydown', follow, { capture: true }))
}

function takeOut(entry: HTMLInputElement, code: string): void {
  entry.value = entry.value.replace(code, '')
  entry.dispatchEvent(new Event('input', { bubbles: true }))
}

/** The blank bar presses buttons. */
const isCharacter = ({ altKey, ctrlKey, key, metaKey }: KeyboardEvent) =>
  key.length === 1 && key !== ' ' && !altKey && !ctrlKey && !metaKey

const isWithin = (target: EventTarget | null, selector: string) =>
  target instanceof Element && target.closest(selector) !== null
const isSearchBox = (target: EventTarget | null) => isWithin(target, '.search-field, [data-takes-scans]')
const isEntry = (target: EventTarget | null) => isWithin(target, 'input, textarea, select')
const isInWindow = (target: EventTarget | null) => isWithin(target, '.q-dialog, .q-menu')
