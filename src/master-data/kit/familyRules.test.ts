import { describe, expect, it } from 'vitest'
import type { CategoryDocument, PriceProfileDocument, ProfileDocument, VariantDocument } from '../masterDocuments'
import { openKit } from '../../../test/harness/masterDataScreen'

const popupsOf = ({ services }: ReturnType<typeof openKit>) =>
  services.popups.open.map(({ title, text }) => `${title}: ${text as string}`)

async function answer(sent: ReturnType<typeof openKit>['sent'], position: number): Promise<void> {
  await expect.poll(() => sent).toHaveLength(position + 1)
  await sent[position].answer()
}

describe('a tax name', () => {
  it.each(['gst', 'vat', 'gstx', 'igst5'])('%s is sent in capitals', name => {
    const { screen, sent } = openKit()
    screen.AddTaxData({ name, percent: 5 })
    expect(sent[0].record).toEqual({ name: name.toUpperCase(), percent: 5 })
  })

  it.each(['cgst', 'SGST', 'xgst'])('%s is refused: the store server splits GST by itself', name => {
    const opened = openKit()
    opened.screen.AddTaxData({ name, percent: 5 })
    expect(opened.sent).toEqual([])
    expect(popupsOf(opened)).toEqual([`ERROR: ${name.toUpperCase()} tax name is not allowed. Do you mean GST?`])
  })
})

describe('what is in use', () => {
  it('keeps a category with items', () => {
    const { screen, sent } = openKit()
    const doc = { _id: 'category_7', id: 7, name: 'Tea', $index: 0 }
    const entry = { name: 'Tea', doc, itemCount: 1, salesItemCount: 1, purchaseItemCount: 1, subCategoryCounts: {} }
    screen.DeleteCategory(entry)
    expect(screen.CategoryStructMsg).toBe(
      "category = 'Tea' has 1 item, please delete item before deleting the category"
    )
    expect(sent).toEqual([])
    screen.DeleteCategory({ ...entry, itemCount: 0 })
    expect(sent.map(({ operation, record }) => [operation, record])).toEqual([['deleteCategory', doc]])
  })

  it('keeps a price profile with items', () => {
    const { screen, sent } = openKit()
    const party: PriceProfileDocument = { _id: 'pProfile_2', id: 2, name: 'Party', itemCount: 3 }
    screen.DeletePriceProfile(party)
    expect([screen.priceProfileStructMsg, sent.length]).toEqual([
      "profile = 'Party' has 3 item, please delete item before deleting the profile",
      0
    ])
    screen.DeletePriceProfile({ ...party, itemCount: undefined })
    expect(sent).toHaveLength(1)
  })

  it.each([
    [4, 0],
    ['4', 0],
    [0, 1],
    [undefined, 1]
  ])('keeps the default tax profile: %s', (id, requests) => {
    const opened = openKit([], { taxProfile: { id } })
    opened.screen.DeletProfileData({ _id: 'profile_4', id: 4, name: 'Bar' } as ProfileDocument)
    expect([opened.sent.length, popupsOf(opened).length]).toEqual([requests, 1 - requests])
  })
})

it('a category is sent with its sub-categories when it is new, and without them when its description changes', async () => {
  const { screen, sent } = openKit()
  screen.AddCategoryData({ name: 'Tea' })
  await sent[0].answer()
  screen.updateCategory({ _id: 'category_7', id: 7, name: 'Tea', description: 'Leaves', subCat: [3] })
  await expect
    .poll(() => sent.map(({ record }) => record))
    .toEqual([
      { name: 'Tea', subCat: [] },
      { _id: 'category_7', id: 7, name: 'Tea', description: 'Leaves' }
    ])
})

describe('sub-categories', () => {
  const [tea, coffee, green]: CategoryDocument[] = [
    { _id: 'category_1', id: 1, name: 'Tea', description: 'Leaves', subCat: [3] },
    { _id: 'category_2', id: 2, name: 'Coffee', subCat: [3] },
    { _id: 'subCategory_3', id: 3, name: 'Green' }
  ]

  it('come into the category by their name: a known one is listed, a new one made first', async () => {
    const addedElsewhere = 9
    const present: CategoryDocument = { ...tea, subCat: [addedElsewhere] }
    const { screen, sent } = openKit([present, green])
    const edited: CategoryDocument = { ...tea, description: 'typed, not saved', subCat: [] }
    void screen.addSubCategory('Green', edited)
    await answer(sent, 0)
    present.subCat = edited.subCat
    void screen.addSubCategory('Black', edited)
    await answer(sent, 1)
    await answer(sent, 2)
    expect(sent.map(({ operation, record }) => [operation, (record as CategoryDocument).subCat ?? record])).toEqual([
      ['updateCategory', [9, 3]],
      ['createSubCategory', { name: 'Black' }],
      ['updateCategory', [9, 3, 50]]
    ])
    expect(sent[2].record).toMatchObject({ description: 'Leaves' })
  })

  it('of a new category are created with it, not before', async () => {
    const { screen, sent } = openKit([green])
    for (const name of ['Green', 'Black']) await screen.addSubCategory(name)
    expect(sent).toEqual([])
    screen.AddCategoryData({ name: 'Tea' })
    await sent[0].answer()
    expect(sent).toMatchObject([
      { operation: 'createSubCategory', record: { name: 'Black' } },
      { operation: 'createCategory', record: { subCat: [3, 50] } }
    ])
  })

  it.each([
    ['goes only from this category while another lists it', [tea, coffee, green], ['updateCategory']],
    ['is deleted with its last category', [tea, green], ['deleteSubCategory', 'updateCategory']]
  ])('one %s', async (_what, documents, operations) => {
    const { screen, sent } = openKit(documents)
    screen.enableEdit(0, tea)
    void screen.removeSubCategory(green, screen.tempData as CategoryDocument)
    for (const position of operations.keys()) await answer(sent, position)
    expect([screen.tempData, screen.hasTypedChanges()]).toEqual([{ ...tea, subCat: [] }, false])
    expect(sent.map(({ operation }) => operation)).toEqual(operations)
    expect(sent.at(-1)!.record).toMatchObject({ subCat: [] })
  })
})

it('a tax profile takes each tax once a list, and is sent as ids', () => {
  const { screen, sent } = openKit()
  const [gst, sameName] = [1, 2].map(id => ({ _id: `tax_${id}`, id, name: 'GST', percent: id }))
  screen.addDataToProfile(undefined, screen.profileNormalTaxes, 'normalTaxExistMessage')
  screen.addDataToProfile(gst, screen.profileNormalTaxes, 'normalTaxExistMessage')
  screen.addDataToProfile(sameName, screen.profileNormalTaxes, 'normalTaxExistMessage')
  screen.addDataToProfile(gst, screen.profilePreparedTaxes, 'preparedTaxExistMessage')
  expect([screen.normalTaxExistMessage, screen.preparedTaxExistMessage]).toEqual(['GST is already added ', ''])
  screen.AddProfilesData({ name: 'Bar' })
  expect(sent[0].record).toEqual({
    name: 'Bar',
    slab: 0,
    normalTaxes: [1],
    preparedTaxes: [1],
    liquorTaxes: [],
    charges: []
  })
})

it('a slab is sent with the name of its last row and the rows that are left', () => {
  const { screen, sent } = openKit()
  const row = (name: string, min: number) =>
    screen.addSlabDataToTemp({ name, taxName: 'GST', rates: { min, max: 9, percent: 5 } })
  row('Shoe', 0)
  row('Shoes', 1)
  row('Shoes', 2)
  screen.removeTempSlab(1)
  void screen.AddSlabsData(screen.tempSlabData)
  expect(sent[0].record).toMatchObject({ name: 'Shoes', rates: [{ min: 0 }, { min: 2 }] })
})

describe('the values of an attribute', () => {
  const colour: VariantDocument = {
    _id: 'variant_1',
    id: 1,
    name: 'Colour',
    values: { 1: { name: 'White' }, 2: { name: 'Red', deleted: 1 }, 3: { name: 'Blue' } }
  }

  it.each<[string, (screen: ReturnType<typeof openKit>['screen']) => void, object | string]>([
    ['a new one', screen => screen.addNewAttribute(colour, 'red'), { new0: { name: 'red' } }],
    ['a removed one comes back', screen => screen.addNewAttribute(colour, 'Red'), { 2: { name: 'Red' } }],
    ['a live one is refused', screen => screen.addNewAttribute(colour, 'Blue'), ': Blue already exist'],
    ['renamed under its own key', screen => screen.editAttribute(colour, 2, 'Navy'), { 3: { name: 'Navy' } }],
    [
      'renamed to a removed one, which comes back',
      screen => screen.editAttribute(colour, 2, 'Red'),
      { 2: { name: 'Red' } }
    ],
    ['renamed to itself', screen => screen.editAttribute(colour, 2, 'Blue'), ': Already Exist']
  ])('%s', async (_what, change, expected) => {
    const isRefused = typeof expected === 'string'
    const addedElsewhere = { 4: { name: 'Green' } }
    const present: VariantDocument = { ...colour, values: { ...colour.values, ...addedElsewhere } }
    const opened = openKit([present])
    change(opened.screen)
    expect(popupsOf(opened)).toEqual(isRefused ? [expected] : [])
    await expect
      .poll(() => opened.sent.map(({ record }) => record))
      .toEqual(isRefused ? [] : [{ ...colour, values: { ...colour.values, ...addedElsewhere, ...expected } }])
  })

  it('are listed once on the form of a new attribute', () => {
    const opened = openKit()
    opened.screen.addAttributeValues('Red')
    opened.screen.addAttributeValues('Red')
    expect([opened.screen.attributeValues, popupsOf(opened)]).toEqual([['Red'], ['Error: Red already exist']])
  })
})
