/*
 * Brings documents into a small catalogue and checks what the item feed makes of them: category
 * counts, stock, the item list and the hooks. The documents of one call to bring form one batch,
 * so a test chooses by its calls what arrives together. Each test builds its own catalogue, and no
 * state passes from one to the next.
 */
import { computed } from 'vue'
import { expect, it } from 'vitest'
import type { StoredDocument } from '../../store-link/databases/storedDocument'
import { catalogueWith, inventoryDocument, itemDocument } from '../../../test/harness/smallCatalogue'

const category = (id: number, more = {}) => ({ _id: `category_${id}`, id, name: `Category ${id}`, ...more })
/**
 * A removal arrives as the whole document with a mark on it, not as a missing one.
 */
const removed = (document: StoredDocument) => ({ ...document, deleted: '1' })
const normal = itemDocument(1, { categoryId: 3 })

/** Items, what can be sold, what can be bought. */
type Counts = Record<string, [number, number, number]>

// The documents of a case arrive in the order listed, and the counts are those after the last. A
// category that loses its last item keeps its entry with zeros, while the removal of an unknown
// item makes no entry. Once a category itself is removed, the later removal of its item must not
// bring it back.
it.each<[string, StoredDocument[], Counts]>([
  ['a normal item is sold and bought', [normal], { 3: [1, 1, 1] }],
  ['a prepared one is only sold', [itemDocument(1, { ItemType: 'Prepared' })], { 1: [1, 1, 0] }],
  ['an ingredient is only bought', [itemDocument(1, { ItemType: 'Ingredient' })], { 1: [1, 0, 1] }],
  ['an item of a shop without types is both', [itemDocument(1, { ItemType: '' })], { 1: [1, 1, 1] }],
  ['a new name changes nothing', [normal, itemDocument(1, { categoryId: 3, name: 'Other' })], { 3: [1, 1, 1] }],
  ['a new type', [normal, itemDocument(1, { categoryId: 3, ItemType: 'Prepared' })], { 3: [1, 1, 0] }],
  ['a new category', [normal, itemDocument(1, { categoryId: 4 })], { 3: [0, 0, 0], 4: [1, 1, 1] }],
  ['a removed item', [normal, itemDocument(2, { categoryId: 3 }), removed(normal)], { 3: [1, 1, 1] }],
  ['a removed item that was never there', [removed(normal)], {}],
  ['a category that comes after its items', [normal, category(3)], { 3: [1, 1, 1] }],
  ['a removed category, then its item', [category(3), normal, removed(category(3)), removed(normal)], {}]
])('the categories count: %s', (_what, documents, counts) => {
  // Starts empty and brings the documents one at a time, so that each is counted against what the
  // one before it left.
  const { services, bring } = catalogueWith()
  for (const document of documents) bring(document)
  const entries = Object.entries(services.itemDataSvc.getCategoryItemList())
  const counted = entries.map(([id, entry]) => [id, [entry.itemCount, entry.salesItemCount, entry.purchaseItemCount]])
  expect(Object.fromEntries(counted)).toEqual(counts)
})

// Category 1 lists the sub-categories 12 and 7, so 5 doesn't appear although items have it. Item 3
// has 12 too but lies in category 2, which leaves two items for 12; one of them is prepared and so
// not bought, hence 2 and 1.
it('counts a sub-category within its category', () => {
  const subCategories = [{ id: 5 }, { id: 12 }]
  const { services } = catalogueWith(
    category(1, { subCat: [12, 7] }),
    ...[5, 7, 12].map(id => ({ _id: `subCategory_${id}`, id, name: String(id) })),
    itemDocument(1, { subCategories }),
    itemDocument(2, { subCategories, ItemType: 'Prepared' }),
    itemDocument(3, { subCategories, categoryId: 2 })
  )
  const counted = services.itemDataSvc.getSubCatategoryByCategoryId(1)
  expect(counted.map(({ id, itemCount, purchaseItemCount }) => [id, itemCount, purchaseItemCount])).toEqual([
    [7, 0, 0],
    [12, 2, 1]
  ])
})

// Stock that comes before its item is kept until the item is listed; stock that comes later
// updates the listed item. Removing the inventory document of item 1 leaves its 4 in place, and
// the 0 in the removed document is not taken over.
it('shows the stock of an item whichever of its documents comes first, and keeps it without one', () => {
  const { services, bring } = catalogueWith(inventoryDocument(1, 4), itemDocument(1), itemDocument(2))
  const { itemDataSvc } = services
  const quantities = () => itemDataSvc.fullItemsCollection.map(({ quantity }) => quantity)
  expect(quantities()).toEqual([4, undefined])
  bring(inventoryDocument(2, 0.5), removed(inventoryDocument(1, 0)))
  expect(quantities()).toEqual([4, 0.5])
})

// The list is a plain array that stays the same object, so a computed notices a change only
// through the raised version; without that it would go on giving its cached names.
it('changes its lists in place, and what reads them follows once a batch', () => {
  const { services, bring } = catalogueWith(itemDocument(1), itemDocument(2))
  const { itemDataSvc } = services
  const list = itemDataSvc.fullItemsCollection
  let runs = 0
  const names = computed(() => (runs++, itemDataSvc.fullItemsCollection.map(({ name }) => name)))
  expect(names.value).toEqual(['Item 1', 'Item 2'])
  bring(removed(itemDocument(1)), itemDocument(2, { name: 'New' }), itemDocument(3))
  // A computed runs only when it is read, so names.value must stand before runs here. The two runs
  // are the first read and the one after the batch.
  expect([names.value, runs, itemDataSvc.fullItemsCollection === list]).toEqual([['New', 'Item 3'], 2, true])
  expect([itemDataSvc.getItemByItemId(3)?.name, itemDataSvc.getItemCollectionItemById('item_1')]).toEqual([
    'Item 3',
    undefined
  ])
})

// The second registration takes the place of the first. The batch with two items calls the hook
// once, its inventory document doesn't call it, and the batch after the hook is taken off calls
// nothing.
it('calls one hook a type, once a batch, until it is taken off', () => {
  const { services, bring } = catalogueWith()
  const calls: string[] = []
  for (const name of ['replaced', 'hook']) services.itemDataSvc.registerForRenderApply('item', () => calls.push(name))
  bring(itemDocument(1), itemDocument(2), inventoryDocument(1, 1))
  services.itemDataSvc.unregisterRenderApply('item')
  bring(itemDocument(3))
  expect(calls).toEqual(['hook'])
})

// A prepared item isn't bought, so receivings offers two of the three. It lies in a category of
// its own, which makes the total a sum over two categories.
it.each([
  ['app.sales', 3],
  ['app.receivings', 2],
  ['app.items', 3]
] as const)('offers on %s %i of a sold, a prepared and an untyped item', (currentState, count) => {
  const { services } = catalogueWith(
    itemDocument(1),
    itemDocument(2, { ItemType: 'Prepared', categoryId: 2 }),
    itemDocument(3, { ItemType: '' })
  )
  services.appState.currentState = currentState
  const record = { count: 0 }
  services.categoryRegistry.getItemsCount(record)
  expect(record.count).toBe(count)
})
