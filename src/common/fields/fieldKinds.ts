/** How each kind of field shows the form's value as text and reads it back. */
import dayjs from 'dayjs'

export interface FieldKind<Value> {
  /** Attributes of the page's input element. */
  input: Record<string, string | number>
  write(value: Value): string
  /** Nothing when the text is no such value. */
  read(text: string, decimalPoint: string): Value | undefined
  /** What an unreadable entry is told. */
  unreadable: string
}

/** Dates come as texts from documents; fields write dates in local time. */
export type DateValue = Date | string | number

const text: FieldKind<string> = {
  input: {},
  write: String,
  read: entry => entry.trim(),
  // Only a field of type "email" or "url" finds a text unreadable.
  unreadable: 'Enter a full address'
}

/** Blanks are part of a password. */
const password: FieldKind<string> = {
  input: { type: 'password', autocomplete: 'new-password' },
  write: String,
  read: entry => entry,
  unreadable: ''
}

// No input of type "number": it changes its value when the mouse wheel turns above it.
const number: FieldKind<number> = {
  input: { inputmode: 'decimal', autocomplete: 'off' },
  write: String,
  read(entry, decimalPoint) {
    const plain = entry.trim().replace(decimalPoint, '.')
    return /^[+-]?(\d+\.?\d*|\.\d+)$/.test(plain) ? Number(plain) : undefined
  },
  unreadable: 'Enter a number'
}

/** An earlier year is one that is still being typed. */
const FIRST_YEAR = '1900'

const dateKind = (format: string, input: FieldKind<DateValue>['input'], unreadable: string): FieldKind<DateValue> => ({
  input,
  write(value) {
    const date = dayjs(value)
    return date.isValid() ? date.format(format) : ''
  },
  read(entry) {
    const date = dayjs(entry)
    // Of the text, since a date made of the year 27 is one of 1927.
    return date.isValid() && entry >= FIRST_YEAR ? date.toDate() : undefined
  },
  unreadable
})

const date = dateKind('YYYY-MM-DD', { type: 'date', max: '9999-12-31' }, 'Enter a full date')
const datetime = dateKind(
  'YYYY-MM-DDTHH:mm:ss',
  { type: 'datetime-local', step: 1, max: '9999-12-31T23:59:59' },
  'Enter date and time'
)

export const fieldKinds = { text, password, number, date, datetime }
export type KindName = keyof typeof fieldKinds
