/*
 * Runs the GSTIN check against a state list of two entries and compares the owner found, or the
 * text that names the mistake.
 */
import { expect, it } from 'vitest'
import { createTestServices } from '../../test/harness/testServices'

const INVALID = 'Invalid GSTIN : GSTIN should start with state code. for eg, state code of Karnataka is 29'

it.each([
  ['29PQRST6789K1Z2', { state: 'Karnataka', pan: 'PQRST6789K' }],
  ['07PQRST6789K1Z2', { state: 'Delhi', pan: 'PQRST6789K' }],
  ['29PQRST6789K1X', 'GSTIN should be exactly 15 letters'],
  ['29PQRST6789K1Z22', 'GSTIN should be exactly 15 letters'],
  ['KAPQRST6789K1Z2', 'State Code Should be a Number'],
  ['98PQRST6789K1Z2', INVALID]
])('%s belongs to %j', (gstin, owner) => {
  // Keys carry no leading zero: "07" is parsed to 7 before the lookup, while 98 finds no entry and
  // gives the wrong-state text.
  const states = { 7: { state_name: 'Delhi' }, 29: { state_name: 'Karnataka' } }
  const { tendrikPouchSvc } = createTestServices()
  const services = createTestServices({ tendrikPouchSvc: { ...tendrikPouchSvc, getStateListObj: () => states } })
  expect(services.gstUtils.validateGSTIN(gstin)).toEqual(owner)
})
