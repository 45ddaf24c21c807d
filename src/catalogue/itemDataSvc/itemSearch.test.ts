import { describe, expect, it } from 'vitest'
import type { AppState } from '../../core/appState'
import { catalogueWith, inventoryDocument, itemDocument } from '../../../test/harness/smallCatalogue'
import type { BomData } from '../productionDocuments'

const shelf = [
  itemDocument(1, { name: 'Red Delicious Apple', item_number: '8901', subCategories: [{ id: 12 }] }),
  itemDocument(2, { name: 'Apple Red', uniqueItemCode: 'Ab7' }, { barcode: 'XAB12' }, { barcode: '77-1' }),
  itemDocument(3, { name: 'Red Bull apple juice 1.5 l', categoryId: 2, ItemType: 'Prepared', bomData: {} as BomData }),
  itemDocument(4, { name: 'Soap 105', categoryId: 2, ItemType: 'Ingredient', subCategories: [{ id: 5 }, { id: 12 }] }),
  itemDocument(5, { name: '', item_number: '105 a', ItemType: '' })
]

function shopWith(state: Partial<AppState> = {}) {
  const { services } = catalogueWith(...shelf)
  Object.assign(services.appState, state)
  const { itemDataSvc } = services
  return { itemDataSvc, found: () => itemDataSvc.itemsCollection.map(({ id }) => id) }
}

const strict = { mergedConfigurationsData: { salesConfig: { bEnableBarcodeStrictMatch: true } } }

it.each<[string, number[], Partial<AppState>?]>([
  ['red apple', [1, 3]],
  ['red apple juice', [3]],
  ['APPLE R', [2]],
  [' soap ', [4]],
  ['1.5', [3]],
  ['a.*e', []],
  ['105', [4, 5]],
  ['105 a', [5]],
  ['ab', [2]],
  ['890', [1]],
  ['Ab7', [2]],
  ['ab7', []],
  ['no such thing', []],
  ['ab', [], strict],
  ['XAB12', [2], strict],
  ['77-1', [2], strict],
  ['soap', [4], strict]
])('"%s" finds %j (settings: %j)', (searchStr, ids, settings) => {
  const { itemDataSvc, found } = shopWith(settings)
  itemDataSvc.findByAll({ searchStr })
  expect(found()).toEqual(ids)
})

it.each<[string, number[] | undefined, Partial<AppState>?]>([
  ['5', [1]],
  ['ab-5', [2]],
  // A barcode comes before an item code.
  ['12', [3]],
  ['A7', [1]],
  ['a7', undefined],
  ['1', undefined],
  ['0012345678', [4]],
  ['ab-5', undefined, strict],
  ['AB-5', [2], strict],
  ['0012345678', undefined, strict],
  ['12345678', [4], strict],
  ['A7', [1], strict]
])('the whole code "%s" finds %j alone (settings: %j)', (code, ids, settings) => {
  const { services } = catalogueWith(
    itemDocument(1, { item_number: '5', uniqueItemCode: 'A7' }),
    itemDocument(2, { name: '5 Star', item_number: '15' }, { barcode: 'AB-5' }),
    itemDocument(3, { item_number: '12' }),
    itemDocument(4, { item_number: '12345678', uniqueItemCode: '12' })
  )
  Object.assign(services.appState, settings)
  const isFound = services.itemDataSvc.findByCode(code, {})
  expect(isFound ? services.itemDataSvc.itemsCollection.map(({ id }) => id) : undefined).toEqual(ids)
})

it.each([
  [{ cId: 2 }, [3]],
  [{ cId: '2' }, [3]],
  [{ subCatId: 12 }, [1]],
  [{ subCatId: 2 }, []],
  [{ type: 'Prepared' }, [3]],
  [{ skip: 1, limit: 1 }, [2]]
] as const)('a search for "apple" may ask for %j', (place, ids) => {
  const { itemDataSvc, found } = shopWith()
  itemDataSvc.findByAll({ searchStr: 'apple', ...place })
  expect(found()).toEqual(ids)
})

it.each<[Partial<AppState>, number[]]>([
  [{ appType: 'retail', currentState: 'app.sales' }, [1, 2, 3, 4, 5]],
  [{ appType: 'restaurant', currentState: 'app.sales' }, [1, 2, 3, 5]],
  [{ appType: 'restaurant', currentState: 'app.receivings' }, [1, 2, 4, 5]],
  [{ appType: 'restaurant', currentState: 'app.items' }, [1, 2, 3, 4, 5]],
  [{ currentState: 'app.createProdPlan' }, [3]]
])('with %j all items are %j', (state, ids) => {
  const { itemDataSvc, found } = shopWith(state)
  itemDataSvc.getAllItems()
  expect(found()).toEqual(ids)
})

it('finds by name what a list of recipes leaves out', () => {
  const { itemDataSvc, found } = shopWith({ currentState: 'app.createProdPlan' })
  itemDataSvc.findByAll({ searchStr: 'soap' })
  expect(found()).toEqual([4])
})

it.each([
  [true, undefined, [2, 5]],
  [true, 12, [1]],
  [false, undefined, [1, 2, 5]]
])(
  'where sub-categories have lists of their own (%s), category 1 with sub-category %s lists %j',
  (showSubCategoryWiseItems, subCategory, ids) => {
    const settings = { mergedConfigurationsData: { itemSettings: { showSubCategoryWiseItems } } }
    const { itemDataSvc, found } = shopWith({ currentState: 'app.sales', clientType: 'DeskTopApp', ...settings })
    itemDataSvc.loadMoreCategoryItems({ category: 1, subCategory })
    expect(found()).toEqual(ids)
  }
)

it('finds the items of a big shop wherever they stand, also after they have changed or moved up', () => {
  const item = (id: number, code = `<${id}>`) => itemDocument(id, { item_number: code })
  const ids = Array.from({ length: 650 }, (_, place) => place + 1)
  const { services, bring } = catalogueWith(...ids.map(id => item(id)))
  function found(searchStr: string): number[] {
    services.itemDataSvc.findByAll({ searchStr })
    return services.itemDataSvc.itemsCollection.map(({ id }) => id)
  }

  expect(ids.flatMap(id => found(`<${id}>`))).toEqual(ids)
  bring(item(450, 'changed'), item(651, 'added'))
  expect(['changed', 'added', '<450>'].map(found)).toEqual([[450], [651], []])
  bring({ ...item(1), deleted: '1' })
  expect(['<1>', '<201>', '<401>', '<601>'].map(found)).toEqual([[], [201], [401], [601]])
})

describe('the shared page', () => {
  it('follows the shop without being asked again', () => {
    const { services, bring } = catalogueWith(...shelf)
    const { itemDataSvc } = services
    const page = itemDataSvc.getAllItems()
    itemDataSvc.findByAll({ searchStr: 'apple' })
    bring(
      inventoryDocument(1, 8),
      { ...itemDocument(2), deleted: '1' },
      itemDocument(3, { name: 'Pear juice' }),
      itemDocument(6, { name: 'Apple pie' })
    )
    expect(page.map(({ name, quantity }) => [name, quantity])).toEqual([
      ['Red Delicious Apple', 8],
      ['Apple pie', undefined]
    ])
    expect([itemDataSvc.itemsCollection === page, itemDataSvc.getSearchResultLength()]).toEqual([true, 2])
  })
})
