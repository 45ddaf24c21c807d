/** What every print page does: read its parameters, draw, and tell the desktop shell when it is through. */
import { wait } from '../../core/wait'

declare global {
  /** From the desktop shell, in place of a query that may be too long for an address. */
  var printQuery: string | undefined
  /** The desktop shell waits for it. */
  var pageDrawn: Promise<void> | undefined
}

/** A logo that doesn't come must not keep the receipt from the customer. */
const PICTURE_LIMIT_MS = 2000

export function drawPage(draw: (parameters: Record<string, unknown>) => unknown): void {
  globalThis.pageDrawn = (async () => {
    const query = new URLSearchParams(globalThis.printQuery ?? location.search)
    await draw(Object.fromEntries([...query].map(([name, value]) => [name, JSON.parse(value) ?? undefined])))
    const pictures = Promise.allSettled([...document.images].map(picture => picture.decode()))
    await Promise.race([pictures, wait(PICTURE_LIMIT_MS)])
    // Or the browser would wait for them before it prints.
    for (const picture of [...document.images]) if (!picture.complete) picture.remove()
  })()
}
