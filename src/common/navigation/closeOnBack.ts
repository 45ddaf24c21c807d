import { watch, type WatchSource } from 'vue'
import { useServices } from '../../core/useScreen'

/** For windows and panes over a screen: while one is open, back closes it instead of leaving the screen. */
export function closeOnBack(isOpen: WatchSource<boolean>, close: () => void): void {
  const { GOBACK } = useServices()
  watch(isOpen, (open, _before, onCleanup) => void (open && onCleanup(GOBACK.closeFirst(close))), { immediate: true })
}
