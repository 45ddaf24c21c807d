/**
 * Moves the keyboard focus to elements that may not be on the page yet, or are being redrawn,
 * at the moment a screen wants to focus them.
 */
import type { Services } from '../../core/services'

export interface HotKeyCommonFunc {
  /** Focuses the element, and on request clicks it; tries for about four seconds. */
  trigger(element?: Element | null, click?: boolean, retainFocus?: boolean): void
  /** Focuses, and on request presses, the confirming button of the open popup. */
  focusOnPopUp(click?: boolean): void
  siblingByDistance(element?: Element | null, count?: number, isBackwards?: boolean): Element | undefined
}

const TRIES = 80
const TRY_EVERY_MS = 50

export function hotKeyCommonFunc({ loggerSvc }: Services): HotKeyCommonFunc {
  function trigger(element?: Element | null, click = false, retainFocus = false, triesLeft = TRIES): void {
    if (!element) return
    const target = element as HTMLElement
    target.focus()
    if (document.activeElement === target) {
      if (click) target.click()
      if (click && retainFocus) trigger(target)
    } else if (triesLeft === 0) {
      loggerSvc.error(`failed to focus on ${target.outerHTML.slice(0, 200)}`)
    } else {
      setTimeout(() => tryAgain(target, click, retainFocus, triesLeft - 1), TRY_EVERY_MS)
    }
  }

  function tryAgain(target: HTMLElement, click: boolean, retainFocus: boolean, triesLeft: number): void {
    if (!target.isConnected) trigger(replacementOf(target), click, retainFocus)
    else if (!neverTakesFocus(target)) trigger(target, click, retainFocus, triesLeft)
    else if (click) setTimeout(() => target.click(), 10)
  }

  return {
    trigger: (element, click, retainFocus) => trigger(element, click, retainFocus),
    focusOnPopUp(click) {
      // Without a page there is no popup to focus either.
      const popup = [...(globalThis.document?.querySelectorAll('.popup-window') ?? [])].at(-1)
      trigger(popup?.querySelector('.popup-positive') ?? popup?.querySelector('button'), click)
    },
    siblingByDistance(element, count, isBackwards) {
      if (!element || !count) return undefined
      const siblings = [...(element.parentElement?.children ?? [])]
      return siblings[siblings.indexOf(element) + (isBackwards ? -count : count)]
    }
  }
}

/** The element that a redraw has put in the place of this one. */
function replacementOf(element: Element): Element | undefined {
  const selector =
    (element.id && `#${CSS.escape(element.id)}`) + (element.classList[0] ? `.${CSS.escape(element.classList[0])}` : '')
  if (!selector) return undefined
  return document.querySelectorAll(selector)[Number(element.getAttribute('hotkey-index') ?? 0)]
}

/** Windows carry tabindex -1 too, though what they hold can be focused. */
const neverTakesFocus = (element: Element) => element.closest('[tabindex="-1"]:not(.q-dialog__inner, .q-menu)') !== null
