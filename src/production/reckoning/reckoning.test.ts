/*
 * Runs the exploding and costing of bills on small pantries that are built in memory. The builders
 * make raw and prepared items, `pantry` puts them behind the real `pantryOf` with unit names and a
 * tax of its own, and `planned` sends a choice through `getIngredientsList` and then `getStock`.
 * The same items also go to `costOfRow`, which prices by the latest batch where a plan prices by
 * its picks.
 */
import { expect, it } from 'vitest'
import { createTestServices } from '../../../test/harness/testServices'
import type { BomData } from '../../catalogue/productionDocuments'
import { costOfRow, dependsOn } from './billCost'
import { pantryOf, type Pantry, type StockedItem } from './pantry'
import { getIngredientsList, getStock } from './planRows'

const [KG, GRAM, BATCH] = [1, 2, 3]
type Row = [id: string, quantity: number, unitId?: number]

/**
 * `price` is for 1 kg, so every unit of an item costs the same by weight: at 120 a kg, a gram
 * costs 0.12 and a batch of 10 kg costs 1200.
 */
const unit = (factor: number, price: number) => ({
  refUnitId: KG,
  factor,
  purchasePrice: price * factor,
  mrp: 0,
  pProfilesData: {}
})
const unitsAt = (price: number) => ({ [KG]: unit(1, price), [GRAM]: unit(0.001, price), [BATCH]: unit(10, price) })

/**
 * The name doubles as the id. Without `held` the item has no batch, which is a problem of its own.
 * The item's own units cost 1, so a price that is wrongly read from them and not from a batch
 * shows up.
 */
function raw(name: string, ...held: [quantity: number, price: number][]): StockedItem {
  return {
    ...{ _id: name, item_id: 1, name, ItemType: 'Normal', categoryId: 1, subCategories: [] },
    ...{ baseUnitId: KG, defaultSellingUnitId: KG, defaultPurchaseUnitId: KG, unitsInfo: unitsAt(1) },
    ...{ purchaseTaxes: [], salesTaxes: [], bPPTaxInclusive: false, bSPTaxInclusive: false },
    quantity: held.reduce((sum, [quantity]) => sum + quantity, 0),
    batches: held.map(([quantity, price], place) => ({
      stockKey: `${name}${place}`,
      barcode: '',
      uniqueDetails: [],
      quantity,
      unitsInfo: unitsAt(price)
    }))
  }
}

const entry = ([ingredientsId, orderQuantity, unitId = KG]: Row) => ({ ingredientsId, orderQuantity, unitId })

/**
 * Without rows the item stays prepared but has no bill.
 */
const prepared = (name: string, factor: number, ...rows: Row[]): StockedItem => ({
  ...raw(name),
  ItemType: 'Prepared',
  bomData: rows.length ? ({ unitId: KG, factor, ingredient_info: rows.map(entry) } as BomData) : undefined
})

/**
 * Unit ratios and the allocation of batches stay the real ones. A unit id beyond 3 has no name
 * here, and any purchase tax counts as 5 %.
 */
const pantry = (...items: StockedItem[]): Pantry => ({
  ...pantryOf(createTestServices(), new Map(items.map(item => [item._id, item]))),
  unitName: id => ['kg', 'g', 'batch'][id - 1],
  taxFactor: ({ purchaseTaxes }) => (purchaseTaxes.length ? 1.05 : 1)
})

function planned(from: Pantry, ...chosen: Row[]) {
  const needs = chosen.map(([item_id, quantity, unitId = KG]) => ({ item_id, quantity, unitId }))
  return getStock(from, getIngredientsList(from, needs))
}

/**
 * X starts with an empty batch and Z with a negative stock, so picks must skip the one and a
 * shortfall must not grow by the other.
 */
const bakery = pantry(
  prepared('P', 10, ['X', 2000, GRAM], ['Y', 1]),
  prepared('Y', 2, ['Z', 3]),
  { ...raw('X', [0, 90], [1.5, 100], [1, 120]), purchaseTaxes: [1] },
  raw('Z', [-3, 10])
)

// 2 batches are 20 kg of P, twice its yield of 10: 4 kg of X and 2 kg of Y, which is one yield of
// Y and takes 3 kg of Z. X costs (1.5 × 100 + 2.5 × 120) × 1.05 = 472.5, and its missing 1.5 kg
// cost 1.5 × 120 × 1.05 = 189.
it('explodes through units, yields and nested bills, and prices each pick by its own batch', () => {
  const { rows, total } = planned(bakery, ['P', 2, BATCH])
  expect(rows).toMatchObject([
    { name: 'X', unit: 'kg', orderQuantity: 4, totalCost: 472.5, deficiencyStock: 1.5, deficiencyCost: 189 },
    { name: 'Z', orderQuantity: 3, stockQuantity: 0, totalCost: 30, deficiencyStock: 3 }
  ])
  // Only 1 kg is left in X2. The latest batch also takes the 1.5 kg that no batch holds.
  expect(rows[0].batchList).toMatchObject([
    { stockKey: 'X1', quantity: 1.5 },
    { stockKey: 'X2', quantity: 2.5 }
  ])
  expect(total).toBe(502.5)
})

// 2 kg of Y need 3 kg of Z, and the 1 kg of Y inside P needs 1.5 more.
it('sums an ingredient in the row where it first appears', () => {
  expect(planned(bakery, ['Y', 2], ['P', 10]).rows).toMatchObject([
    { name: 'Z', orderQuantity: 4.5 },
    { name: 'X', orderQuantity: 2 }
  ])
})

// In floating point 3 × 0.1 is slightly more than 0.3. Without `roundFinely` a tiny deficiency
// would be left.
it('finds three times 0.1 covered by a stock of 0.3', () => {
  const { rows } = planned(pantry(prepared('P', 1, ['X', 0.1]), raw('X', [0.3, 10])), ['P', 3])
  expect(rows).toMatchObject([{ orderQuantity: 0.3, deficiencyStock: 0 }])
})

it('costs a bill by the latest batches, and a prepared ingredient by its own bill', () => {
  expect(costOfRow(bakery, entry(['X', 500, GRAM])).totalCost).toBeCloseTo(63)
  // Y costs 3 × 10 / 2 = 15 a kg, so 500 g cost 7.5.
  expect(costOfRow(bakery, entry(['Y', 500, GRAM])).totalCost).toBeCloseTo(7.5)
})

it.each<[Row, string]>([
  [['item_9', 1], 'Item 9 was deleted.'],
  [['X', 1, 44], 'X is given in a unit that it does not have.'],
  [['Empty', 1], 'Empty has no batch.'],
  [['Bare', 1], 'Bare has no BOM.']
])('keeps a row that costs nothing for %j', (row, problem) => {
  const items = pantry(prepared('P', 1, row), raw('X', [1, 10]), raw('Empty'), prepared('Bare', 1))
  expect(planned(items, ['P', 1])).toMatchObject({ total: 0, rows: [{ problem, batchList: [] }] })
  // The fault lies one level below P, so its message has to come up through the bill of P.
  expect(costOfRow(items, entry(['P', 1]))).toEqual({ totalCost: 0, problem })
})

it('names a circle of any length', () => {
  const circle = pantry(prepared('A', 1, ['B', 1]), prepared('B', 1, ['C', 1]), prepared('C', 1, ['A', 1]))
  // A plan throws for a circle, while `costOfRow` turns the same error into a `problem`. The path
  // starts at the item that was asked for.
  expect(() => planned(circle, ['A', 1])).toThrow('A → B → C → A')
  expect(costOfRow(circle, entry(['B', 1])).problem).toContain('B → C → A → B')
  expect([dependsOn(circle, 'A', 'C'), dependsOn(circle, 'A', 'X')]).toEqual([true, false])
})
