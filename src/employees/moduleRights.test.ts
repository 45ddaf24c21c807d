/*
 * Pins how ticks change the entry of one module, when a right shows as ticked, and how modules and
 * rights are told from the other members beside them. The first test runs all its ticks on one
 * module, so each expectation rests on the state that the earlier ticks left.
 */
import { expect, it } from 'vitest'
import type { ModuleRights, Grant } from '../common/rights'
import { isTicked, modulesOf, rightsIn, tickAllowAll, tickAllowNone, tickRight, wordsOf } from './moduleRights'

const FLAGS = { viewOnMenu: false, allowAll: false, allowNone: false, desc: '' }
/**
 * Built anew for each caller, because the tick functions change the entry and its grants in place.
 */
const customers = (): ModuleRights & { view: Grant; create: Grant } => ({
  ...FLAGS,
  view: { allowed: false },
  create: { allowed: false }
})
const entry = (flags: Partial<typeof FLAGS>, view: boolean, create: boolean) => ({
  ...FLAGS,
  ...flags,
  view: { allowed: view },
  create: { allowed: create }
})

it('a module follows each tick: its rights and its place in the menu', () => {
  const module = customers()
  tickRight(module, module.view, true)
  expect(module).toEqual(entry({ viewOnMenu: true }, true, false))
  tickRight(module, module.view, false)
  expect(module).toEqual(entry({}, false, false))

  tickAllowAll(module, true)
  expect(module).toEqual(entry({ viewOnMenu: true, allowAll: true }, true, true))
  // Taking this tick off clears `allowAll` alone: the rights and the place in the menu stay as
  // they were.
  tickAllowAll(module, false)
  expect(module).toEqual(entry({ viewOnMenu: true }, true, true))

  tickAllowNone(module, true)
  expect(module).toEqual(entry({ allowNone: true }, false, false))
  tickAllowAll(module, true)
  expect(module).toEqual(entry({ viewOnMenu: true, allowAll: true }, true, true))
})

it('a right is shown ticked only while the module as a whole grants it', () => {
  const allowed = { allowed: true }
  expect(isTicked({ viewOnMenu: true, view: allowed }, allowed)).toBe(true)
  // `allowAll` outweighs the right's own `false`; in the two cases below, the menu flag and
  // `allowNone` outweigh a right that is allowed.
  expect(isTicked({ viewOnMenu: true, allowAll: true }, { allowed: false })).toBe(true)
  expect(isTicked({ viewOnMenu: false, view: allowed }, allowed)).toBe(false)
  expect(isTicked({ viewOnMenu: true, allowNone: true, view: allowed }, allowed)).toBe(false)
})

it('takes modules and rights by what they are, not by where they stand', () => {
  // `_id` is a text and `viewOnMenu` a boolean, so neither passes the test for objects, even
  // between two rights.
  const permissions = {
    _id: 'x',
    customers: { view: { allowed: true }, viewOnMenu: true, create: { allowed: false } }
  } as never
  const [[name, module]] = modulesOf(permissions)
  expect([name, rightsIn(module).map(([right]) => right)]).toEqual(['customers', ['view', 'create']])
  expect(['takeBackUp', 'crm'].map(wordsOf)).toEqual(['Take Back Up', 'Crm'])
})
