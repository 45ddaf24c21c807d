/*
 * Checks the lookups of the master data service against a small shop that is handed to it as
 * replicated documents. A fake feed takes the place of the database, so a test brings documents
 * and reads names, labels and rates directly afterwards, without waiting. The first tests only
 * read; the later ones bring changed, removed or badly numbered categories and watch what reaches
 * the item catalogue. Services and shop are made anew before each test, so changes don't leak into
 * the next.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { documentFeed } from '../../test/harness/documentFeed'
import { createTestServices } from '../../test/harness/testServices'
import type { Services } from '../core/services'
import type { StoredDocument } from '../store-link/databases/storedDocument'
import type { AppSettingDataSvc } from './AppSettingDataSvc'
import type { CategoryDocument } from './masterDocuments'

/**
 * Several entries are edge cases: a tax with an empty name, an attribute value marked as deleted,
 * and three price profiles. Number 1 of these differs in case only, and 3 stands before 2, so that
 * order and not number decides which one is the default.
 */
const shop = [
  { _id: 'category_7', id: 7, name: 'Grain', subCat: [3] },
  { _id: 'tax_1', id: 1, name: 'GST', percent: 18 },
  { _id: 'tax_2', id: 2, name: '', percent: 5 },
  { _id: 'unit_4', id: 4, name: 'Kg' },
  { _id: 'discount_1', id: 1, name: 'Staff', discount: 12.5 },
  { _id: 'charge_1', id: 1, name: 'Service', percent: 5 },
  { _id: 'slab_1', id: 1, name: 'Clothing', taxName: 'GST', rates: [] },
  { _id: 'variant_1', id: 1, name: 'Size', values: { 1: { name: 'S', deleted: 1 }, 2: { name: 'M' } } },
  { _id: 'pProfile_1', id: 1, name: 'default profile' },
  { _id: 'pProfile_3', id: 3, name: 'Default Profile' },
  { _id: 'pProfile_2', id: 2, name: 'Default Profile' }
]

let services: Services
let data: AppSettingDataSvc
let bring: (...documents: StoredDocument[]) => void

beforeEach(() => {
  const { pouchPreChangesHelper, hand, endBatch } = documentFeed()
  services = createTestServices({ pouchPreChangesHelper })
  data = services.AppSettingDataSvc
  // Hands the documents over in the given order and then ends the batch; the tests rely on the
  // lists being up to date once this returns.
  bring = (...documents) => (documents.forEach(hand), endBatch())
  bring(...shop)
})

it.each<[string, (of: AppSettingDataSvc) => unknown, unknown]>([
  ['a tax', of => of.getTaxName(1), 'GST-18%'],
  ['a tax without a name', of => of.getTaxName(2), ''],
  ['an unknown tax', of => [of.getTaxName(9), of.getTaxPercent(9), of.getTaxInfo(9)], ['', 0, undefined]],
  ['a unit by number or text', of => [of.getUnitName(4), of.getUnitName('4')], ['Kg', 'Kg']],
  ['a discount', of => [of.getDiscountName(1), of.getDiscountName(2)], ['Staff 12.5%', '']],
  ['a charge', of => [of.getChargesName(1), of.getChargesName(undefined)], ['Service-5%', '']],
  ['a slab that stands first', of => [of.getSlabName(1), of.getSlabName(0)], ['Clothing', '']],
  [
    'an attribute and its values, removed ones too',
    of => [of.getAttributeName(1), of.getAttributeValueName(1, 1), of.getAttributeValueName(1, 9)],
    ['Size', 'S', '']
  ],
  ['a price profile', of => [of.getProfileName(1), of.getPProfile(2)?.id], ['default profile', 2]],
  ['the first price profile of exactly that name', of => of.getDefaultProfileId(), 3]
])('names %s', (_what, look, expected) => {
  expect(look(data)).toEqual(expected)
})

it('writes rates with the decimal sign of the shop', () => {
  // Set after the service was built: the label has to read the settings at each call, not once at
  // the start.
  services.appState.mergedConfigurationsData = { decimalPoint: { value: ',' } }
  expect(data.getDiscountName(1)).toBe('Staff 12,5%')
})

describe('the registry of the item catalogue', () => {
  const grains: CategoryDocument = { _id: 'category_7', id: 7, name: 'Grains' }
  // Looks the entry up afresh each time, as a removal takes it out of the registry.
  const nameOfSeven = () => services.categoryRegistry.allCategories.categoryList[7]?.name

  it('follows the names of the categories', () => {
    expect(nameOfSeven()).toBe('Grain')
    bring(grains)
    expect(nameOfSeven()).toBe('Grains')
    // A removal comes as a document with the mark `deleted` and without a name.
    bring({ _id: 'category_7', deleted: '1' })
    expect(nameOfSeven()).toBeUndefined()
  })

  it('hears nothing of a category that came removed, and logs one without a number', () => {
    const { itemDataSvcV2, loggerSvc } = services
    const told = vi.spyOn(itemDataSvcV2, 'updateCategoryName')
    const logged = vi.spyOn(loggerSvc, 'error').mockImplementation(() => {})
    // Category 8 was never in the list, so its removal is no change to pass on.
    bring({ _id: 'category_8', deleted: '1' })
    expect(told).not.toHaveBeenCalled()
    // "x" parses to NaN, which is falsy: the error is logged, yet the catalogue is still called,
    // with NaN as the number.
    bring({ _id: 'category_x' })
    expect([told.mock.calls[0][0], logged.mock.calls]).toEqual([NaN, [['id should be a non-zero number']]])
  })
})
