/** What the localization settings offer: the value that is stored, and how it is shown. */
interface Option<Value = string> {
  label: string
  value: Value
}

const asShown = (values: string[]): Option[] => values.map(value => ({ label: value, value }))

export const CURRENCIES: Option[] = [
  { label: 'Rs', value: 'Rs ' },
  { label: '$', value: '$ ' }
]

export const DECIMAL_POINTS: Option[] = [
  { label: ',(comma)', value: ',' },
  { label: '.(dot)', value: '.' }
]

export const THOUSANDS_SEPARATORS: Option[] = [
  ...DECIMAL_POINTS,
  { label: ':(colun)', value: ':' },
  { label: '(none)', value: '' }
]

export const LANGUAGES: Option[] = [
  { label: 'English', value: 'en' },
  { label: 'Spanish', value: 'es' },
  { label: 'Dutch', value: 'nl-BE' },
  { label: 'Chinese', value: 'zh' },
  { label: 'Russian', value: 'ru' },
  { label: 'French', value: 'fr' },
  { label: 'Thai', value: 'th' },
  { label: 'Turkish', value: 'tr' },
  { label: 'Indonasian', value: 'id' }
]

export const DATE_FORMATS = asShown(['DD-MM-YYYY', 'YYYY-MM-DD', 'MM-DD-YYYY', 'DD-MM-YY', 'MM-DD-YY', 'YY-MM-DD'])

export const TIME_FORMATS: Option[] = [
  { label: 'hh:mm:ss (24h)', value: 'HH:mm:ss' },
  { label: 'hh:mm:ss am/pm', value: 'hh:mm:ss a' }
]
