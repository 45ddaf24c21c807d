import { watch, type WatchSource } from 'vue'
import { useServices } from '../../core/useScreen'

/** For windows and panes over a screen: while one is open, back closes it instead of leaving the screen. */
export function closeOnBack(isOpen: WatchSource<boolean>, close: () => void): void {
  const { GOBACK } = useServices()
  // Those that go with their screen let go when they are taken off the page.
  const lead = () => GOBACK.closeFirst(close, { outlivesScreen: true })
  watch(isOpen, (open, _before, onCleanup) => void (open && onCleanup(lead())), { immediate: true })
}
