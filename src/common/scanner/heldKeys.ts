/**
 * Keys for what is no text field, as a drop-down or a calculator. What they do there could not be taken back: they wait
 * until it is clear that a hand has pressed them.
 */
import { LONGEST_GAP_MS } from './scannerKeys'

/** Keys on a screen are released at once. On a busy device the rest of a code may be as late. */
const PATIENCE_MS = 200

export interface HeldKeys {
  hold(event: KeyboardEvent): void
  /** To be called when a key is released. */
  release(event: KeyboardEvent): void
  letGo(): void
  drop(): void
  /** The event is one that was let go. */
  isOwn(event: KeyboardEvent): boolean
}

export function heldKeys(): HeldKeys {
  const own = new WeakSet<Event>()
  let held: KeyboardEvent[] = []
  let timer: ReturnType<typeof setTimeout> | undefined

  function letGo(): void {
    const events = held
    held = []
    for (const event of events) {
      const copy = new KeyboardEvent(event.type, event)
      own.add(copy)
      event.target?.dispatchEvent(copy)
    }
  }

  return {
    hold(event) {
      event.preventDefault()
      event.stopImmediatePropagation()
      held.push(event)
      clearTimeout(timer)
      timer = setTimeout(letGo, PATIENCE_MS)
    },
    release({ timeStamp }) {
      const last = held.at(-1)
      if (last && timeStamp - last.timeStamp >= LONGEST_GAP_MS) letGo()
    },
    letGo,
    drop: () => void (held = []),
    isOwn: event => own.has(event)
  }
}
