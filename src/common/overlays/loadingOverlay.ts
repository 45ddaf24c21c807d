/** The one sign that the client waits for something. Any hide() hides it, whoever showed it. */
import { reactive } from 'vue'
import type { Services } from '../../core/services'

export interface LoadingOverlay {
  readonly isShown: boolean
  readonly text: string
  show(text?: string): void
  hide(): void
}

export function loadingOverlay(_services: Services): LoadingOverlay {
  const state = reactive({ isShown: false, text: '' })
  return {
    get isShown() {
      return state.isShown
    },
    get text() {
      return state.text
    },
    show: (text = '') => void Object.assign(state, { isShown: true, text }),
    hide: () => void (state.isShown = false)
  }
}
