/**
 * A scanner types a code and Enter into whatever has the focus, and nobody looks at the screen meanwhile: a code must
 * not become a quantity, nor its Enter press a button. So the frame catches every scan, on all screens and windows.
 *
 * - A screen that takes codes says so in its template: `useScanner({ scanned: screen.codeScanned })`.
 * - A field that takes them, or what it stands in, has the attribute `data-takes-scans`. It gets the code and the Enter.
 * - Anywhere else a message tells that the code was not taken.
 */
import { onScopeDispose, shallowReactive } from 'vue'
import type { Services } from '../../core/services'
import { useServices } from '../../core/useScreen'
import { finishBefore, WINDOW } from '../unfinished'
import { heldKeys } from './heldKeys'
import { isCharacter, scannerKeys } from './scannerKeys'
import { fill, isTextField, typedText } from './typedText'

const CORRECT_FIRST = 'Correct what is marked on this page, then scan again.'

export interface CodeTaker {
  scanned(code: string): void
  /** The same while a window is open over the screen. Without it the code is refused. */
  scannedInWindow?(code: string): void
  /** Somebody types, and no field has the focus. */
  focusSearch?(): void
  /** Enter by hand while nothing has the focus, as in the moment after a window has closed. */
  entered?(): void
}

export interface Scanner {
  /** Called by the frame. */
  catchScans(): void
  /** Gives the function that ends it. The latest taker gets the codes. */
  add(taker: CodeTaker): () => void
  /** Tells that the code was not taken. */
  refuse(code: string): void
}

export function useScanner(taker: CodeTaker): void {
  onScopeDispose(useServices().scanner.add(taker))
}

export function scanner({ appLifetime, modalViews, popups }: Services): Scanner {
  const takers: CodeTaker[] = []
  const untaken = shallowReactive<string[]>([])
  const keys = scannerKeys()
  const typed = typedText()
  const held = heldKeys()

  function press(event: KeyboardEvent): void {
    if (held.isOwn(event)) return
    const { code, isFirst } = keys.press(event)
    if (code !== undefined) return end(event, code)
    if (isFirst) {
      typed.begin()
      held.letGo()
    }
    if (event.key === 'Enter' && event.target === document.body) takers.at(-1)?.entered?.()
    else if (event.key === ' ' && !isTextField(event.target)) {
      // It presses buttons: a hand's may, but not one within a code.
      if (!isFirst) stop(event)
    } else if (isCharacter(event)) {
      if (!isWithin(event.target, `input, textarea, select, ${WINDOW}`)) takers.at(-1)?.focusSearch?.()
      const { activeElement } = document
      if (isTextField(activeElement)) typed.watch(activeElement)
      else held.hold(event)
    }
  }

  function release(event: KeyboardEvent): void {
    keys.release(event)
    held.release(event)
  }

  function end(event: KeyboardEvent, code: string): void {
    const { target } = event
    const field = code && isWithin(target, '[data-takes-scans]') && isTextField(target) ? target : undefined
    typed.takeBack(field)
    held.drop()
    if (field) return fill(field, code)
    stop(event)
    if (!code) return
    // Nobody else is to read it.
    if (isWithin(target, '[type=password]')) void refuse('What was typed')
    else void give(code, isWithin(target, WINDOW))
  }

  async function give(code: string, isFocusInWindow: boolean): Promise<void> {
    const taker = takers.at(-1)
    const isInWindow = isFocusInWindow || popups.open.length > 0 || modalViews.modals.some(({ isShown }) => isShown)
    const take = isInWindow ? taker?.scannedInWindow : taker?.scanned
    if (!take) void refuse(code)
    else if (isInWindow) take(code)
    else if (!(await finishBefore(document.body, () => take(code)))) void refuse(code, CORRECT_FIRST)
  }

  /** What is scanned while the message is open joins it. */
  async function refuse(code: string, advice = adviceAfterRefusal(takers.length > 0)): Promise<void> {
    if (untaken.push(code) > 1) return
    const text = () => `${untaken.join(', ')} ${untaken.length > 1 ? 'were' : 'was'} not taken. ${advice}`
    await popups.show({ title: 'Not taken', text, buttons: [{ text: 'Close' }] })
    untaken.length = 0
  }

  return {
    catchScans() {
      const listening = new AbortController()
      const early = { capture: true, signal: listening.signal }
      window.addEventListener('keydown', press, early)
      window.addEventListener('keyup', release, early)
      appLifetime.onStop(() => listening.abort())
    },
    add(taker) {
      takers.push(taker)
      return () => void takers.splice(takers.indexOf(taker), 1)
    },
    refuse: code => void refuse(code)
  }
}

function adviceAfterRefusal(doesScreenTakeCodes: boolean): string {
  const page = globalThis.document as Document | undefined
  const topmost = [...(page?.querySelectorAll('.q-dialog') ?? [])].at(-1) ?? page
  const fields = [...(topmost?.querySelectorAll('[data-takes-scans]') ?? [])]
  if (fields.some(field => field.getClientRects().length > 0))
    return 'Choose the field that it is for, then scan again.'
  return doesScreenTakeCodes ? 'Close the open window, then scan again.' : 'This page takes no codes.'
}

function stop(event: Event): void {
  event.preventDefault()
  event.stopImmediatePropagation()
}

const isWithin = (target: EventTarget | null, selector: string) =>
  target instanceof Element && target.closest(selector) !== null
