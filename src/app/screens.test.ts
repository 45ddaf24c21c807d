// @vitest-environment happy-dom
import { readdirSync, readFileSync } from 'node:fs'
import { expect, it } from 'vitest'
import { screenStates } from '../core/screenStates'
import { byName } from './byName'
import { createServices } from './services'
import { templates } from './templates'

/**
 * No service is replaced, so these are the controllers that every feature contributes.
 */
const { controllers } = createServices()
const screens = Object.values(screenStates)

it('every screen that can open has its template', () => {
  const open = screens.filter(({ controller }) => controllers.has(controller))
  expect(open.length).toBeGreaterThan(0)
  expect(open.map(({ template }) => template).filter(name => !templates.has(name))).toEqual([])
})

// Finds the names by searching the source text, so a name that is put together at run time is not
// checked.
it('the code names no template that is not there', () => {
  // "Sales/cart" gives "Sales". The last pattern uses these folders to find other quoted paths
  // that begin with one of them.
  const folders = new Set([...templates.keys()].map(name => name.split('/')[0]))
  const ways = [
    /\b(?:modalViews\.create|createPopover|createModalInstance)\(\s*'([^']+)'/g,
    /\b(?:template|\w+Template): '([^']+)'/g,
    /<TemplateView name="([^"]+)"/g,
    new RegExp(`'((?:${[...folders].join('|')})/[\\w/-]+)'`, 'g')
  ]
  // The lookbehind leaves out the tests, which may name templates that do not exist.
  const files = readdirSync('src', { recursive: true, encoding: 'utf8' }).filter(file =>
    /(?<!test)\.(ts|vue)$/.test(file)
  )
  const named = files.flatMap(file => {
    const text = readFileSync(`src/${file}`, 'utf8')
    return ways.flatMap(way => [...text.matchAll(way)].map(([, name]) => ({ file, name })))
  })
  // If the patterns stopped matching, the check below would pass on an empty list.
  expect(named.length).toBeGreaterThan(200)
  expect(named.filter(({ name }) => !templates.has(name))).toEqual([])
})

// The reverse of the first test: a controller that no screen state names would never be opened
// through the table.
it('every controller has a screen, but for the second editor of message templates', () => {
  const used = new Set(screens.map(({ controller }) => controller))
  expect([...controllers.keys()].filter(name => !used.has(name))).toEqual(['newCrmTemplateCntrls'])
})

it('finds a template by its exact name only', () => {
  expect(templates.has('SalesReturns/salesReturns')).toBe(true)
  expect(templates.has('salesreturns/salesreturns')).toBe(false)
})

it('refuses a second one of the same name', () => {
  expect(() =>
    byName('services', [
      ['popups', 1],
      ['popups', 2]
    ])
  ).toThrow('There are two services named "popups"')
})
