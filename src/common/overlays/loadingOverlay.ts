/**
 * The signs that the client waits: a thin bar for any request, and for long work a text that takes the taps. Requests
 * may come and go while a text is shown. Only the code that has shown the text hides it again.
 */
import { ref, shallowReactive, toValue } from 'vue'
import type { Services } from '../../core/services'

/** A function for a text that changes, such as a percentage. */
export type WaitText = string | (() => string)

export interface LoadingOverlay {
  readonly isShown: boolean
  /** Empty while only the bar shows. */
  readonly text: string
  /** The bar. Any hide() hides it, whoever showed it. */
  show(): void
  hide(): void
  /** Covers the screen until the work has ended, however it ends. */
  during<Result>(text: WaitText, work: () => Result | Promise<Result>): Promise<Result>
  /** For a wait that is no promise: covers the screen until the function given is called. */
  cover(text: WaitText): () => void
}

export function loadingOverlay(_services: Services): LoadingOverlay {
  const hasBar = ref(false)
  const covers = shallowReactive(new Set<{ text: WaitText }>())

  function cover(text: WaitText): () => void {
    const own = { text }
    covers.add(own)
    return () => void covers.delete(own)
  }

  return {
    get isShown() {
      return hasBar.value || covers.size > 0
    },
    get text() {
      return toValue([...covers].at(-1)?.text ?? '')
    },
    show: () => void (hasBar.value = true),
    hide: () => void (hasBar.value = false),
    cover,
    async during(text, work) {
      const uncover = cover(text)
      try {
        return await work()
      } finally {
        uncover()
      }
    }
  }
}
