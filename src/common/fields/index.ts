/**
 * The fields of all forms: one element is a whole block of label, icon and entry.
 *
 *   <number-input-field v-model="slab.min" display-text="Min" required />
 *
 * They write what their kind says: texts without blanks around them, numbers, dates; a number
 * or date field that is empty writes nothing. Inside a FormFrame they decide whether it is valid.
 */
import { h, type Component, type FunctionalComponent } from 'vue'
import FieldBlock from './FieldBlock.vue'
import type { DateValue, KindName } from './fieldKinds'
import type { FieldProps } from './fieldProps'

export { default as FormFrame } from './FormFrame.vue'
export { default as SelectField } from './SelectField.vue'

interface Bound<Shown, Written> {
  modelValue?: Shown | null
  'onUpdate:modelValue'?: (value: Written | undefined) => unknown
}

type Field<Shown, Written = Shown> = FunctionalComponent<FieldProps & Bound<Shown, Written>>

const block: Component = FieldBlock

function field<Shown, Written = Shown>(kind: KindName, isMandatory = false): Field<Shown, Written> {
  const draw: Field<Shown, Written> = (props, { slots }) => h(block, { isMandatory, ...props, kind }, slots)
  draw.inheritAttrs = false
  return draw
}

export const itemInputField = field<string>('text')
export const itemInputViewField = field<string>('text', true)
export const passwordInputField = field<string>('password')
export const dateInputField = field<DateValue, Date>('date')
export const datetimeInputField = field<DateValue, Date>('datetime')
export const timeInputField = field<DateValue, Date>('time')
export const numberInputField = field<number>('number')
export const quantityInputField = field<number>('quantity')
export const numberInputViewField = field<number>('number', true)
