import { describe, expect, it } from 'vitest'
import { createTestServices } from '../../../test/harness/testServices'
import type { SmsValues } from './smsText'

const { appState, COMMONFUNC } = createTestServices()
appState.mergedConfigurationsData = {
  ownersInfo: { company: 'Corner Store' },
  kotPrinter: {
    printerName: 'Counter',
    categoryProfiles: [
      { categories: [3, 5], printer: 'Kitchen' },
      { categories: [5, 7], printer: 'Bar' }
    ]
  }
}

describe('KOT printers', () => {
  it.each([
    [5, '0@@@@Kitchen', 'Kitchen'],
    [7, '1@@@@Bar', 'Bar'],
    [9, '@@@@Counter', 'Counter']
  ])('of category %i: %s', (category, key, printer) => {
    expect(COMMONFUNC.getKOTPrinterByCategoryId(category)).toBe(key)
    expect(COMMONFUNC.getKOTProfilePrinterNameFromPrinterObj(key)).toBe(printer)
  })

  it('get their lines in cart order', () => {
    const [soup, water, rice, bread] = [3, 9, 5, 3].map(categoryId => ({ categoryId }))
    const groups = COMMONFUNC.getUniqueCategoriesByItemList([soup, water, rice, bread])
    expect(Object.entries(groups)).toEqual([
      ['0@@@@Kitchen', [soup, rice, bread]],
      ['@@@@Counter', [water]]
    ])
    expect(groups['@@@@Counter'][0]).toBe(water)
  })
})

it.each<[string, SmsValues | undefined, string]>([
  [
    'Dear CUSTOMER, Rs. AMOUNT for SALEID. COMPANY',
    { saleId: 57, amount: 250, customer: 'Guest 12' },
    'Dear Guest 12, Rs. 250 for 57. Corner Store'
  ],
  ['Rs. AMOUNT, CUSTOMER and CUSTOMER', { amount: 0, name: 'Anna $& Co' }, 'Rs. AMOUNT, Anna $& Co and CUSTOMER'],
  [
    'See you on DATE',
    { appointmentDate: new Date(1986, 8, 4, 20, 30) },
    'See you on Thursday, September 4, 1986 8:30 PM'
  ],
  ['Dear CUSTOMER of COMPANY', undefined, 'Dear CUSTOMER of COMPANY']
])('fills the SMS "%s"', (template, values, text) => {
  expect(COMMONFUNC.getSMS(template, values)).toBe(text)
})

it.each([
  [{ serialnumber: 'S1', imeiNumbers: ['A', 'B'] }, { serialnumber: 'S1', imeiNumbers: ['B', 'A'] }, false],
  [{ serialnumber: 'S1', imeiNumbers: ['A', 'B'] }, { serialnumber: 'S1', imeiNumbers: ['A', 'B'] }, true],
  [{ serialnumber: 'S1', imeiNumbers: [35] }, { serialnumber: 'S1', imeiNumbers: ['35'] }, true],
  [{ serialnumber: 'S1', imeiNumbers: [] }, { serialnumber: 'S1' }, false],
  [{ serialnumber: 'S1' }, { serialnumber: 'S1' }, true],
  [{ serialnumber: 'S1' }, {}, false]
])('compares the units %j and %j', (one, other, isSame) => {
  expect(COMMONFUNC.compare2UniqueDetails(one, other)).toBe(isSame)
})

it('tells ids and filled records', () => {
  const ids = [{ id: 4 }, 9, undefined, ''].map(value => COMMONFUNC.getIdFromObj(value))
  expect(ids).toEqual([4, 9, 0, 0])
  expect([{ a: 1 }, ['a'], 'text', {}, [], 5, undefined].map(COMMONFUNC.bObjectNotEmpty)).toEqual([
    true,
    true,
    true,
    false,
    false,
    false,
    false
  ])
})

it('lists a category from the whole catalogue, without the type left out', () => {
  const items = Array.from({ length: 100 }, (_, id) => ({
    id,
    categoryId: id % 2,
    ItemType: id < 50 ? 'Ingredient' : 'Normal'
  }))
  const itemDataSvc = { fullItemsCollection: items, getCategoryById: () => ({ name: 'Spices' }) }
  const screen = {}
  expect(COMMONFUNC.showCategoryItemsCommon(screen, '1', itemDataSvc)).toHaveLength(50)
  expect(COMMONFUNC.showCategoryItemsCommon(screen, '1', itemDataSvc, 'Ingredient').map(({ id }) => id)).toEqual(
    Array.from({ length: 25 }, (_, position) => 51 + 2 * position)
  )
  expect(screen).toEqual({ selected_cat: 1, selected_catName: 'Spices' })
})

it('holds each value for the next screen until it is set again', () => {
  const held = () => [
    COMMONFUNC.getOrderId(),
    COMMONFUNC.getSelectedCartIndex(),
    COMMONFUNC.isGetRestaurantRedfinIsLive()
  ]
  COMMONFUNC.setOrderId(7)
  COMMONFUNC.setSelectedCartIndex(2)
  COMMONFUNC.isSetRestaurantRedfinIsLive(true)
  expect(held()).toEqual([7, 2, true])
  COMMONFUNC.setOrderId()
  expect(held()).toEqual([undefined, 2, true])
})
