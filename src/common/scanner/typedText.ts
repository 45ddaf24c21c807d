/** What keys have typed into the fields of the page, so that it can be taken back. */
type TextField = HTMLInputElement | HTMLTextAreaElement

export interface TypedText {
  /** From here on the fields count as they are now. */
  begin(): void
  /** To be called before a key changes the field. */
  watch(element: Element | null): void
  /** Once: every other field is again as it was, with what was selected in it. */
  takeBack(except?: unknown): void
}

export const isTextField = (element: unknown): element is TextField =>
  element instanceof HTMLTextAreaElement || (element instanceof HTMLInputElement && !element.readOnly)

/** As if it were typed. */
export function fill(field: TextField, text: string): void {
  // A half typed date has no value either.
  if (field.value === text && !field.validity.badInput) return
  field.value = text
  field.dispatchEvent(new Event('input', { bubbles: true }))
}

export function typedText(): TypedText {
  const restores = new Map<TextField, () => void>()
  return {
    begin: () => restores.clear(),
    watch(field) {
      if (!isTextField(field) || restores.has(field)) return
      // Fields of some types, as dates, don't tell their selection.
      const { selectionEnd, selectionStart, value } = field
      restores.set(field, () => {
        fill(field, value)
        if (selectionStart !== null) field.setSelectionRange(selectionStart, selectionEnd)
      })
    },
    takeBack(except) {
      restores.forEach((restore, field) => field === except || restore())
      restores.clear()
    }
  }
}
