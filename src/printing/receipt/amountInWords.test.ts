/*
 * Checks the words for amounts around each change of wording: teens, round tens, the "and", each
 * group name, and the limit of nine digits, where 999999999.99 still has words and 1000000000 has
 * none.
 */
import { expect, it } from 'vitest'
import { amountInWords } from './amountInWords'

it.each<[number | string | undefined, string]>([
  [0, ''],
  [0.75, ''],
  [7, 'Seven'],
  [21, 'Twenty One'],
  [100, 'One Hundred'],
  [105, 'One Hundred Five'],
  [115, 'One Hundred Fifteen'],
  [120, 'One Hundred Twenty'],
  [125, 'One Hundred and Twenty Five'],
  [1001, 'One Thousand One'],
  [12345, 'Twelve Thousand Three Hundred and Forty Five'],
  [2500.75, 'Two Thousand Five Hundred'],
  ['1,25,000.5', 'One Lakhs Twenty Five Thousand'],
  [1010101, 'Ten Lakhs Ten Thousand One Hundred One'],
  [10000000, 'One Crores'],
  [999999999.99, 'Ninety Nine Crores Ninety Nine Lakhs Ninety Nine Thousand Nine Hundred and Ninety Nine'],
  [1000000000, ''],
  [-115, 'Minus One Hundred Fifteen'],
  [undefined, '']
])('%s is "%s"', (amount, words) => {
  // The table leaves out the blank that ends real results; empty texts stay empty.
  expect(amountInWords(amount)).toBe(words && `${words} `)
})
