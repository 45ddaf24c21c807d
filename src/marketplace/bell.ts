/** The bell over every screen. Until its start-up step it is not there, and nothing rings or opens. */
import { reactive } from 'vue'
import type { Services } from '../core/services'

export interface Bell {
  readonly state: Readonly<{ isThere: boolean; isShaking: boolean; isListShown: boolean }>
  start(): void
  shake(): void
  ring(): void
  showList(): void
  hideList(): void
}

const HIDDEN_AT_FIRST_MS = 1000
const SHAKES_FROM_MS = 400
const SHAKES_UNTIL_MS = 9400
const RINGS_MS = 10_000

export function createBell({ chime }: Services): Bell {
  const state = reactive({ isThere: false, isShaking: false, isListShown: false })
  let isStarted = false
  return {
    state,
    start() {
      isStarted = true
      setTimeout(() => (state.isThere = true), HIDDEN_AT_FIRST_MS)
    },
    shake() {
      setTimeout(() => (state.isShaking = true), SHAKES_FROM_MS)
      setTimeout(() => (state.isShaking = false), SHAKES_UNTIL_MS)
    },
    ring() {
      if (!isStarted) return
      chime.play()
      setTimeout(() => chime.stop(), RINGS_MS)
    },
    showList() {
      if (!isStarted) return
      chime.stop()
      Object.assign(state, { isShaking: false, isListShown: true })
    },
    hideList: () => void (state.isListShown = false)
  }
}
