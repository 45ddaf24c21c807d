/**
 * What stands in a field while somebody types, beside what the form holds: "1." is on its way
 * to a number, and a blank at the end of a name is not part of it but must not vanish either.
 */
import { computed, ref, watch, type Ref } from 'vue'
import type { FieldKind } from './fieldKinds'

export interface Entry {
  text: Ref<string>
  isEmpty: Ref<boolean>
  isUnreadable: Ref<boolean>
  /** Somebody typed here and went on to another field. */
  isFinished: Ref<boolean>
  /** To be called at each key: a half typed date changes nothing else. */
  look(): void
  leave(): void
}

export function useEntry<Value>(
  value: Ref<Value | undefined>,
  kind: FieldKind<Value>,
  decimalPoint: () => string,
  input: Readonly<Ref<HTMLInputElement | null>>
): Entry {
  const typed = ref<string>()
  const isTouched = ref(false)
  const isFinished = ref(false)
  /** A half typed date, which the browser hides and only tells of, or no e-mail address. */
  const isIncomplete = ref(false)

  const written = (held: Value | undefined) => (isNothing(held) ? '' : kind.write(held!))
  const read = (text: string) => kind.read(text, decimalPoint())
  const held = computed(() => written(value.value))
  const isMalformed = computed(() => Boolean(typed.value?.trim()) && read(typed.value!) === undefined)

  function look(): void {
    const { badInput = false, typeMismatch = false } = input.value?.validity ?? {}
    isIncomplete.value = badInput || typeMismatch
    if (isIncomplete.value) isTouched.value = true
  }

  // Changed by the form's code: the entry begins anew, and nobody is told off for it.
  watch(held, text => {
    if (typed.value !== undefined && text === written(read(typed.value))) return
    typed.value = undefined
    isTouched.value = isFinished.value = isIncomplete.value = false
  })

  return {
    text: computed({
      get: () => typed.value ?? held.value,
      set(text) {
        typed.value = text
        isTouched.value = true
        value.value = read(text)
        look()
      }
    }),
    isEmpty: computed(() => isNothing(value.value)),
    isUnreadable: computed(() => isIncomplete.value || isMalformed.value),
    isFinished,
    look,
    leave() {
      look()
      isFinished.value = isTouched.value
      if (!isMalformed.value) typed.value = undefined
    }
  }
}

const isNothing = (value: unknown) => value === undefined || value === null || value === '' || Number.isNaN(value)
