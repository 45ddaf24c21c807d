/**
 * The most characters that a field takes. A key beyond them is refused, and the field says so. Nothing is cut off a
 * pasted text, or half a name would be stored: it stays, and keeps the form from being sent.
 */
import { computed, ref, type Ref } from 'vue'

export function useLengthLimit(text: Readonly<Ref<string>>, most: () => number | undefined) {
  /** A longer value that is stored already stands in the way of no other change. */
  const isEdited = ref(false)
  const isKeyRefused = ref(false)
  const isTooLong = computed(() => isEdited.value && text.value.trim().length > (most() ?? Infinity))
  const isFull = (entry: string) => entry.length >= (most() ?? Infinity)
  const textIf = (isSaid: boolean) => (isSaid ? `At most ${most()} characters` : '')

  return {
    surplus: computed(() => textIf(isTooLong.value)),
    shownSurplus: computed(() => textIf(isTooLong.value || (isKeyRefused.value && isFull(text.value)))),
    refuseSurplusKey(event: InputEvent): void {
      const { selectionEnd, selectionStart, value } = event.target as HTMLInputElement
      isEdited.value = true
      isKeyRefused.value = event.inputType === 'insertText' && isFull(value) && selectionStart === selectionEnd
      if (isKeyRefused.value) event.preventDefault()
    }
  }
}
