/** How money, numbers and dates look. */
import type { RoundOffMethod } from '../../common/numbers/rounding'
import type { Setting, TypedNumber } from './setting'

export interface NumberFormat {
  /** Of amounts and computed figures. Read it with decimalCount(). */
  decimalDigits?: TypedNumber
  qtyDecimalDigits?: TypedNumber
  /** Quantities too small for their decimals show as "5.0e-5". */
  showQuantityInExpont?: boolean
  roundOffMethod?: RoundOffMethod
  roundOffOptions?: { name: RoundOffMethod }[]
}

/** Patterns for dayjs, except `dateAngularformat`: the date pattern with small letters for year and day. */
export interface DateTimeFormat {
  dateformat?: string
  timeformat?: string
  dateAngularformat?: string
  /** A name of the tz database. */
  timezone?: string
}

export interface FormatSections {
  currencySymbol?: Setting<string>
  /** 0 or absent: the symbol stands before the amount. */
  currencySide?: Setting<number>
  thousandsSeparator?: Setting<string>
  decimalPoint?: Setting<string>
  numberFormat?: NumberFormat
  dateTime?: DateTimeFormat
  language?: Setting<string>
  /** Page size of item lists. */
  linesPerPage?: Setting<number>
  /** With "byDate", report ranges cover whole days. */
  reportSettings?: { inputRandeMthd?: string }
}
