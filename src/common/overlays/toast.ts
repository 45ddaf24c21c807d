/** A short confirmation from a service, which has no screen to show it on. */
import { ref } from 'vue'
import type { Services } from '../../core/services'

export interface Toast {
  readonly text: string
  show(text: string, timeMs: number): void
}

export function toast({ appLifetime }: Services): Toast {
  const shown = ref('')
  let timer: ReturnType<typeof setTimeout> | undefined
  appLifetime.onStop(() => clearTimeout(timer))
  return {
    get text() {
      return shown.value
    },
    show(text, timeMs) {
      shown.value = text
      clearTimeout(timer)
      timer = setTimeout(() => (shown.value = ''), timeMs)
    }
  }
}
