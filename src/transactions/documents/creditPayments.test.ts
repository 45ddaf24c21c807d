/*
 * Checks that the ways to pay in money leave out credit, and fall back to cash where a shop names
 * none.
 */
import { expect, it } from 'vitest'
import { moneyTypes } from './creditPayments'

it.each([
  ['with a list of its own', { paymentTerms: { value: ['Cash', 'Sale on credit'] }, creditPaymentOptions: {} }],
  ['with the names alone', { creditPaymentOptions: { Cash: 'Cash' } }],
  ['that names none', {}]
])('a shop %s is paid in money', (_what, settings) => {
  expect(moneyTypes(settings)).toEqual(['Cash'])
})
