// @vitest-environment happy-dom
import { expect, it } from 'vitest'
import { hasController } from './controllers'
import { screenStates } from './screenStates'
import { templateNamed } from './templates'

it('every screen that can open has its template', () => {
  const open = Object.values(screenStates).filter(({ controller }) => hasController(controller))
  // Without this, an empty list would pass the check below.
  expect(open.length).toBeGreaterThan(0)
  expect(open.map(({ template }) => template).filter(name => !templateNamed(name))).toEqual([])
})

// Upper and lower case count: a path that differs only in case gives undefined, not the template
// that resembles it.
it('finds a template by its exact name only', () => {
  expect(templateNamed('SalesReturns/salesReturns')).toBeDefined()
  expect(templateNamed('salesreturns/salesreturns')).toBeUndefined()
})
