import dayjs from 'dayjs'

export interface SmsValues {
  saleId?: string | number
  amount?: string | number
  customer?: string
  /** Stands in for a missing `customer`. */
  name?: string
  appointmentDate?: Date | string | number
  short_url?: string
}

/** Fills the first of each word that has a value; the others stay in the text. */
export function smsText(template: string, values: SmsValues, company?: string): string {
  const { saleId, amount, customer, name, appointmentDate, short_url } = values
  const words = {
    SALEID: saleId,
    AMOUNT: amount,
    COMPANY: company,
    CUSTOMER: customer || name,
    DATE: appointmentDate && dayjs(appointmentDate).format('dddd, MMMM D, YYYY h:mm A'),
    URL: short_url
  }
  return filledIn(template, words)
}

export function filledIn(template: string, words: Record<string, string | number | undefined>): string {
  return Object.entries(words).reduce(
    (text, [word, value]) => (value ? text.replace(word, () => String(value)) : text),
    template
  )
}
