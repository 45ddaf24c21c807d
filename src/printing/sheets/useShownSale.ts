import { computed, shallowRef } from 'vue'

/** Closing a window empties its screen's sale at once; the window keeps showing it while it fades out. */
export function useShownSale<Sale extends object>(sale: () => Sale, closeWindow: () => void) {
  const closedSale = shallowRef<Sale>()
  return {
    sale: computed(() => closedSale.value ?? sale()),
    close() {
      closedSale.value = { ...sale() }
      closeWindow()
    }
  }
}
