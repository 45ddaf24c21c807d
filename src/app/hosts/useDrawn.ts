import { shallowRef, watch, type ShallowRef } from 'vue'

interface Drawn<Window> {
  drawn: Readonly<ShallowRef<readonly Window[]>>
  /** To be called once the window has faded out. */
  drop(window: Window): void
}

/**
 * Windows stay on the page until they have faded out: only then does Quasar give the focus
 * back to where it was before they opened.
 */
export function useDrawn<Window>(shown: () => readonly Window[]): Drawn<Window> {
  const drawn = shallowRef<readonly Window[]>([])
  watch(
    () => [...shown()],
    windows => void (drawn.value = [...new Set([...drawn.value, ...windows])]),
    { immediate: true }
  )
  return {
    drawn,
    drop: window => void (drawn.value = drawn.value.filter(other => other !== window || shown().includes(window)))
  }
}
