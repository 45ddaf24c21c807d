/*
 * Checks the three check-character functions against complete known codes: each gets the code
 * without its last character and must append it.
 */
import { expect, it } from 'vitest'
import { ean13, gstin, imei } from './numbers'

it.each([
  ['barcode', ean13('400638133393'), '4006381333931'],
  ['IMEI number', imei('49015420323751'), '490154203237518'],
  ['GSTIN', gstin('27', 'AAPFU0939F'), '27AAPFU0939F1ZV']
])('ends a %s with its check character', (_name, made, known) => {
  expect(made).toBe(known)
})
