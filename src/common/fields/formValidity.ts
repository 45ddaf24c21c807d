/**
 * Whether a form may be sent. Each field tells its own problem; what they tell is computed,
 * so buttons follow at each keystroke and also when code changes a value.
 */
import { computed, inject, onScopeDispose, provide, ref, shallowReactive, type InjectionKey, type Ref } from 'vue'

export interface FieldProblem {
  label: string
  text: string
}

export interface FormValidity {
  readonly isValid: Ref<boolean>
  readonly problems: Ref<FieldProblem[]>
  /** After a try to send the form its fields show their problems, also untouched ones. */
  readonly isTried: Ref<boolean>
}

type ProblemSource = () => FieldProblem | undefined

interface Form extends FormValidity {
  fields: Set<ProblemSource>
}

const FORM: InjectionKey<Form> = Symbol('form')

/** Makes the calling component the form of all fields below it. */
export function provideForm(): FormValidity {
  const fields = shallowReactive(new Set<ProblemSource>())
  const problems = computed(() => [...fields].flatMap(problemOf => problemOf() ?? []))
  const form: Form = { fields, problems, isValid: computed(() => problems.value.length === 0), isTried: ref(false) }
  provide(FORM, form)
  return form
}

/** Every field calls it, to tell the form around it what is wrong. It also works for a field without a form. */
export function useForm(problemOf: ProblemSource): { isTried: Readonly<Ref<boolean>> } {
  const form = inject(FORM, undefined)
  form?.fields.add(problemOf)
  onScopeDispose(() => form?.fields.delete(problemOf))
  return { isTried: form?.isTried ?? ref(false) }
}
