/** Amounts in words, in the Indian way of counting: crores, lakhs, thousands. */

const ONES = [
  '',
  'One',
  'Two',
  'Three',
  'Four',
  'Five',
  'Six',
  'Seven',
  'Eight',
  'Nine',
  'Ten',
  'Eleven',
  'Twelve',
  'Thirteen',
  'Fourteen',
  'Fifteen',
  'Sixteen',
  'Seventeen',
  'Eighteen',
  'Nineteen'
]
const TENS = ['', '', 'Twenty', 'Thirty', 'Forty', 'Fifty', 'Sixty', 'Seventy', 'Eighty', 'Ninety']

/** 99 crores and what is below: the next group has no name on receipts. */
const MOST_DIGITS = 9

/**
 * "One Lakhs Twenty Five Thousand ": each word with a blank after it. Fractions are left
 * out; nothing for amounts below one or of more than nine digits. Returned goods: "Minus One ".
 */
export function amountInWords(amount: number | string | undefined): string {
  const [, sign, digits] = /^(-?)(\d+)(\.|$)/.exec(String(amount ?? '').replaceAll(',', '')) ?? []
  const number = Number(digits)
  if (!number || digits.length > MOST_DIGITS) return ''
  const words = [
    ...(sign ? ['Minus'] : []),
    ...group(Math.floor(number / 10_000_000), 'Crores'),
    ...group(Math.floor(number / 100_000) % 100, 'Lakhs'),
    ...group(Math.floor(number / 1000) % 100, 'Thousand'),
    ...belowThousand(number % 1000)
  ]
  return words.map(word => `${word} `).join('')
}

const group = (count: number, name: string) => (count ? [...belowHundred(count), name] : [])

function belowThousand(number: number): string[] {
  const hundreds = Math.floor(number / 100)
  const rest = belowHundred(number % 100)
  if (!hundreds) return rest
  // "One Hundred Fifteen", but "One Hundred and Twenty Five".
  return [ONES[hundreds], 'Hundred', ...(rest.length > 1 ? ['and'] : []), ...rest]
}

function belowHundred(number: number): string[] {
  const words = number < 20 ? [ONES[number]] : [TENS[Math.floor(number / 10)], ONES[number % 10]]
  return words.filter(Boolean)
}
