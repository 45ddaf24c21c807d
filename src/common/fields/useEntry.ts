/**
 * What stands in a field while somebody types, beside what the form holds: "1." is on its way
 * to a number, and a blank at the end of a name is not part of it but must not vanish either.
 */
import { computed, nextTick, ref, watch, type Ref } from 'vue'
import { useApp } from '../../core/useScreen'
import type { FieldKind, Separators } from './fieldKinds'

export interface Entry<Value> {
  /** As the shop writes it. */
  written(value: Value | undefined): string
  text: Ref<string>
  isEmpty: Ref<boolean>
  /** Why the entry can't be read; empty when it can. */
  refusal: Ref<string>
  /** Somebody typed here and pressed Enter or went on to another field. */
  isFinished: Ref<boolean>
  /** To be called at each key: a half typed date changes nothing else. */
  look(): void
  arrive(): void
  /** A click into a field that has the focus already takes the selection away. */
  click(): void
  confirm(): void
  leave(): void
}

export function useEntry<Value>(
  value: Ref<Value | undefined>,
  kind: FieldKind<Value>,
  input: Readonly<Ref<HTMLInputElement | null>>
): Entry<Value> {
  const separators = useSeparators()
  const typed = ref<string>()
  const isTouched = ref(false)
  const isFinished = ref(false)
  /** A half typed date, which the browser hides and only tells of, or no e-mail address. */
  const isIncomplete = ref(false)

  const written = (held: Value | undefined) => (isNothing(held) ? '' : kind.write(held!, separators.value))
  const read = (text: string) => kind.read(text, separators.value)
  const held = computed(() => written(value.value))
  const isMalformed = computed(() => Boolean(typed.value?.trim()) && read(typed.value!) === undefined)

  function look(): void {
    const { badInput = false, typeMismatch = false } = input.value?.validity ?? {}
    isIncomplete.value = badInput || typeMismatch
    if (isIncomplete.value) isTouched.value = true
  }

  function refusal(): string {
    if (!isIncomplete.value && !isMalformed.value) return ''
    const hasWrongSign = /^\d*[.,]\d+$/.test(typed.value?.trim() ?? '') && kind.isTypedOver
    return hasWrongSign ? `${kind.unreadable}, with "${separators.value.decimal}" before the decimals` : kind.unreadable
  }

  /** Selects the old value, so that typing replaces it: on a bill of 40, typing 100 must not give 40100. */
  function select(): void {
    if (kind.isTypedOver && document.activeElement === input.value) input.value?.select()
  }

  function finish(): void {
    look()
    isFinished.value = isTouched.value
  }

  // Changed by the form's code: the entry begins anew, and nobody is told off for it.
  watch(held, text => {
    if (typed.value !== undefined && text === written(read(typed.value))) return
    // The form has taken "." for 0: it is still on its way to ".5".
    if (isMalformed.value && document.activeElement === input.value) return
    typed.value = undefined
    isTouched.value = isFinished.value = isIncomplete.value = false
    void nextTick(select)
  })

  return {
    written,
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
    refusal: computed(refusal),
    isFinished,
    look,
    arrive: select,
    // The browser does so only after the click.
    click: () => void setTimeout(() => typed.value === undefined && select()),
    confirm() {
      finish()
      select()
    },
    leave() {
      finish()
      if (!isMalformed.value) typed.value = undefined
    }
  }
}

function useSeparators(): Readonly<Ref<Separators>> {
  const app = useApp()
  return computed(() => {
    const { decimalPoint, thousandsSeparator } = app.mergedConfigurationsData ?? {}
    return { decimal: decimalPoint?.value || '.', thousands: thousandsSeparator?.value ?? '' }
  })
}

const isNothing = (value: unknown) => value === undefined || value === null || value === '' || Number.isNaN(value)
