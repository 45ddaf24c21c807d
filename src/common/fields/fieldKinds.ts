/** How each kind of field shows the form's value as text and reads it back. */
import dayjs from 'dayjs'

/** The signs with which the shop writes numbers. */
export interface Separators {
  decimal: string
  thousands: string
}

const PLAIN: Separators = { decimal: '.', thousands: '' }

export interface FieldKind<Value> {
  /** Attributes of the page's input element. */
  input: Record<string, string | number>
  write(value: Value, separators?: Separators): string
  /** Nothing when the text is no such value. */
  read(text: string, separators?: Separators): Value | undefined
  /** What an unreadable entry is told. */
  unreadable: string
  /** What is typed replaces the old value instead of being added to it. */
  isTypedOver?: boolean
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
  write: (value, { decimal } = PLAIN) => String(value).replace('.', decimal),
  read: (entry, separators = PLAIN) => readNumber(entry.trim(), separators),
  unreadable: 'Enter a number',
  isTypedOver: true
}

/** No sign for thousands: where the decimals follow a comma, "1.125" Kg would else be more than a ton. */
const quantity: FieldKind<number> = {
  ...number,
  read: (entry, { decimal } = PLAIN) => readNumber(entry.trim(), { decimal, thousands: '' })
}

function readNumber(entry: string, { decimal, thousands }: Separators): number | undefined {
  const [whole, ...decimals] = entry.split(decimal)
  const groups = thousands ? whole.split(thousands) : [whole]
  // Only between whole groups, of three or as in 1,23,456: "1,5" is a slip of the hand, not fifteen.
  if (groups.length > 1 && !/^[+-]?[1-9]\d{0,2}(_\d{2,3})*_\d{3}$/.test(groups.join('_'))) return undefined
  const plain = [groups.join(''), ...decimals].join('.')
  return /^[+-]?(\d+\.?\d*|\.\d+)$/.test(plain) ? Number(plain) : undefined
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
    // Compares the text and not the date: a date that is made of the year 27 is one of 1927.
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

/** A time of day is held as that time on 1 January 1970. */
const time: FieldKind<DateValue> = {
  ...dateKind('HH:mm', { type: 'time' }, 'Enter hours and minutes'),
  read: entry => datetime.read(`1970-01-01T${entry || 'none'}`)
}

export const fieldKinds = { text, password, number, quantity, date, datetime, time }
export type KindName = keyof typeof fieldKinds
