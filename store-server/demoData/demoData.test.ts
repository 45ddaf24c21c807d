/*
 * Checks that generated shop data hangs together as one set of books. For each set of amounts, the
 * demonstration shop is made first and further batches are added to it, as if generated three days
 * later. The tests then read that one collected shop: ids, references between documents, stock
 * counts, debts and codes. Most of them gather the offending entries and expect an empty list, so
 * a failure shows what is wrong and not just that something is.
 */
import { beforeAll, describe, expect, it } from 'vitest'
import { DEFAULT_PRICE_PROFILE_ID, NOS_UNIT_ID } from '../baseIds'
import type {
  CustomerDocument,
  DocumentsByDatabase,
  InventoryDocument,
  ItemDocument,
  PersonDocument,
  StoredDocument,
  UnitsInfo
} from '../documents'
import type { PurchaseDocument } from '../purchases/storedPurchase/purchaseDocument'
import { isAvailable } from '../../src/catalogue/stockedUnits'
import { uniqueNumbers } from '../sales/openSale/uniqueUnits'
import type { SaleDocument } from '../sales/storedSale/saleDocument'
import {
  PURCHASE_HEADER,
  PURCHASE_LINE,
  SALE_HEADER,
  SALE_LINE,
  splitFields
} from '../sales/storedSale/transactionFields'
import { demoDocuments, generate } from '.'
import { ean13 } from './numbers'

/**
 * Months count from 0, so 5 is June; the time is local, as is the midnight that the generator
 * derives from it.
 */
const OPENING_DAY = new Date(2025, 5, 17, 11, 30).getTime()
const DAYS_LATER = new Date(2025, 5, 20, 9, 5).getTime()

/**
 * Gathers documents of many batches under their ids, so that tests can look up what one document
 * says about another.
 */
class Shop {
  readonly all = new Map<string, StoredDocument>()
  /**
   * The map keeps just the last document of an id, so a clash would go unnoticed if it weren't
   * noted here.
   */
  readonly repeatedIds: string[] = []

  /**
   * Takes the main and the user database; documents of the other databases are not collected and
   * so not checked.
   */
  add({ maindb = [], _users = [] }: DocumentsByDatabase): void {
    for (const document of [...maindb, ..._users]) {
      if (this.all.has(document._id)) this.repeatedIds.push(document._id)
      this.all.set(document._id, document)
    }
  }

  list<Doc extends StoredDocument>(type: string): Doc[] {
    return [...this.all.values()].filter(({ _id }) => _id.startsWith(`${type}_`)) as Doc[]
  }

  /**
   * Returns full ids such as "tax_9". An undefined id becomes "tax_undefined" and is reported too,
   * so callers must drop optional references first.
   */
  missing(type: string, ids: (number | string | undefined)[]): string[] {
    return ids.map(id => `${type}_${id}`).filter(id => !this.all.has(id))
  }
}

/**
 * Gives the second and later occurrences: a, b, a gives a. Adding to a set returns the set, which
 * is truthy, so its negation drops a value seen for the first time.
 */
function repeated(values: string[]): string[] {
  const seen = new Set<string>()
  return values.filter(value => seen.has(value) || !seen.add(value))
}

/**
 * Rounding to six places removes binary noise, so that 0.1 + 0.2 equals 0.3 in the strict
 * comparisons below; an empty list gives 0.
 */
const sum = (numbers: number[]) => Number(numbers.reduce((total, number) => total + number, 0).toFixed(6))

// The cases take different paths through the generator: no amounts yield no further batches, sales
// without new items are of the existing goods, and 1100 items exceed the 1000 that take part in
// trade, so the rest come afterwards.
describe.each([
  ['the demonstration shop', {}],
  ['the demonstration shop with more sales', { customers: 100, sales: 300, purchases: 20, returns: 30 }],
  [
    'the demonstration shop with more of everything',
    { items: 1100, customers: 1200, suppliers: 30, employees: 10, sales: 400, purchases: 90 }
  ]
])('%s', (_name, amounts) => {
  const shop = new Shop()
  // Filled in beforeAll, since the documents are made asynchronously; tests may use it only inside
  // their own callbacks.
  let items: ItemDocument[]

  beforeAll(async () => {
    // This has to come first: without other options the generator continues after the numbers of
    // the demonstration shop, and its documents refer to that shop's master data.
    shop.add(await demoDocuments({ now: OPENING_DAY }))
    for await (const batch of generate(amounts, { now: DAYS_LATER })) shop.add(batch)
    items = shop.list('item')
  })

  it('gives every document an id of its own, <type>_<number> but for employees and feedback replies', () => {
    expect(shop.repeatedIds).toEqual([])
    // The pattern also admits f_1_2 and user ids; the two ids expected here are the ones that fit
    // none of its forms.
    expect(
      [...shop.all.keys()].filter(id => !/^([a-zA-Z]+_\d+|f_\d+_\d+|org\.couchdb\.user:[a-z\d]+)$/.test(id))
    ).toEqual(['customers_tags', 'loyalty'])
  })

  it('has the unit and the price profile that clients look for by name', () => {
    expect(shop.all.get(`unit_${NOS_UNIT_ID}`)).toMatchObject({ id: NOS_UNIT_ID, name: 'Nos' })
    expect(shop.all.get(`pProfile_${DEFAULT_PRICE_PROFILE_ID}`)).toMatchObject({
      id: DEFAULT_PRICE_PROFILE_ID,
      name: 'Default Profile'
    })
  })

  it('has every document that an item refers to', () => {
    // Checks a unit's own id and the unit it is converted to, then the price profiles and
    // discounts inside it. Prices without a discount add nothing, as flatMap drops the empty list.
    const missingOfUnits = (units: UnitsInfo) => [
      ...shop.missing('unit', [...Object.keys(units), ...Object.values(units).map(({ refUnitId }) => refUnitId)]),
      ...Object.values(units).flatMap(({ pProfilesData }) => [
        ...shop.missing('pProfile', Object.keys(pProfilesData)),
        ...shop.missing(
          'discount',
          Object.values(pProfilesData).flatMap(({ discountId }) => discountId || [])
        )
      ])
    ]
    // Items without a slab hold an empty string there, which the filter removes. The last entry
    // differs from the others: it wants the item's three chosen units among its own units, not
    // just in the shop.
    const missing = items.flatMap(({ info, batches }) => [
      ...shop.missing('category', [info.categoryId]),
      ...shop.missing(
        'subCategory',
        info.subCategories.map(({ id }) => id)
      ),
      ...shop.missing('tax', [...info.salesTaxes, ...info.purchaseTaxes]),
      ...shop.missing('slab', [info.salesSlab, info.purchaseSlab].filter(Boolean)),
      ...shop.missing('supplier', [info.supplier_id]),
      ...shop.missing('variant', info.attributes),
      ...[info.unitsInfo, ...Object.values(batches).map(batch => batch.unitsInfo)].flatMap(missingOfUnits),
      ...[info.baseUnitId, info.defaultSellingUnitId, info.defaultPurchaseUnitId].filter(id => !info.unitsInfo[id])
    ])
    expect(missing).toEqual([])
  })

  it('counts the same stock in an inventory, its batches, its movements and its serial units', () => {
    const wrong = items.filter(({ item_id, batches }) => {
      const inventory = shop.all.get(`inventory_${item_id}`) as InventoryDocument | undefined
      // Joining the keys compares their order as well as their names; an item without an inventory
      // counts as wrong.
      if (!inventory || Object.keys(batches).join() !== Object.keys(inventory.stock).join()) return true
      const stock = Object.values(inventory.stock)
      // Three counts must agree: the batches' quantities with the total, the movements with the
      // total, and, where a batch lists its units, the available ones with that batch's quantity.
      return (
        sum(stock.map(({ quantity }) => quantity)) !== inventory.quantity ||
        sum(Object.values(inventory.transactions).map(({ trans_inventory }) => trans_inventory)) !==
          inventory.quantity ||
        stock.some(
          ({ quantity, uniqueDetails }) =>
            uniqueDetails && Object.values(uniqueDetails).filter(isAvailable).length !== quantity
        )
      )
    })
    expect(wrong).toEqual([])
    // Every item was found to have an inventory, so equal numbers mean that no inventory is left
    // without an item.
    expect(shop.list('inventory')).toHaveLength(items.length)
  })

  it('keeps books that agree: customers owe what their sales say, and what was sold is in stock', () => {
    // Headers and lines are stored packed; splitting them gives named fields, whose amounts are
    // turned into numbers before adding.
    const sales = shop.list<SaleDocument>('sale').map(({ sales_info, sale_items }) => ({
      ...splitFields(SALE_HEADER, sales_info),
      lines: sale_items.map(line => splitFields(SALE_LINE, line))
    }))
    // Only returns settled on credit change a debt. Their total enters with its sign turned, so a
    // total of 50 lowers what the customer owes by 50.
    const givenBack = shop
      .list<StoredDocument & { info: string; payments: string }>('saleReturn')
      .filter(({ payments }) => payments.includes('Sale on credit'))
      .map(({ info }) => splitFields(SALE_HEADER, info))
      .map(({ customer_id, total }) => ({ customer_id, pending_amount: -Number(total) }))
    // Guards the comparison below, which would prove little about returns if there were hardly
    // any.
    expect(givenBack.length).toBeGreaterThan(1)
    const owed = ({ person_id }: CustomerDocument) =>
      sum(
        [...sales, ...givenBack]
          .filter(({ customer_id }) => Number(customer_id) === person_id)
          .map(({ pending_amount }) => Number(pending_amount))
      )
    const customers = shop.list<CustomerDocument>('customer')
    // Without unpaid sales all balances could be 0 and still agree.
    expect(sum(sales.map(({ pending_amount }) => Number(pending_amount)))).toBeGreaterThan(0)
    expect(customers.filter(customer => customer.credit_balance !== owed(customer))).toEqual([])
    expect(
      shop.missing(
        'customer',
        sales.flatMap(({ customer_id }) => customer_id || [])
      )
    ).toEqual([])
    // An item that doesn't exist falls back to an empty object, so its line is reported and
    // doesn't throw.
    const hasBatch = ({ item_id, stockKey }: { item_id: string; stockKey: string }) =>
      stockKey in ((shop.all.get(`item_${item_id}`) as ItemDocument | undefined)?.batches ?? {})
    expect(sales.flatMap(({ lines }) => lines.filter(line => !hasBatch(line)))).toEqual([])
  })

  it('owes suppliers what their purchases say, and has purchases of every kind', () => {
    const stored = shop.list<PurchaseDocument>('receiving')
    const purchases = stored.map(({ receivings_info }) => splitFields(PURCHASE_HEADER, receivings_info))
    const lines = stored.flatMap(({ receiving_items }) => receiving_items.map(line => splitFields(PURCHASE_LINE, line)))
    // The same reckoning as for customers, but the payment is spelled differently here, and the
    // match is case-sensitive.
    const givenBack = shop
      .list<StoredDocument & { info: string; payments: string }>('receivingReturn')
      .filter(({ payments }) => payments.includes('Purchase On Credit'))
      .map(({ info }) => splitFields(PURCHASE_HEADER, info))
      .map(({ supplier_id, total }) => ({ supplier_id, pending_amount: -Number(total) }))
    expect(givenBack).not.toEqual([])
    const owed = ({ person_id }: PersonDocument) =>
      sum(
        [...purchases, ...givenBack]
          .filter(({ supplier_id }) => Number(supplier_id) === person_id)
          .map(({ pending_amount }) => Number(pending_amount))
      )
    expect(
      shop.list<PersonDocument>('supplier').filter(supplier => supplier.credit_balance !== owed(supplier))
    ).toEqual([])
    // Comparing one object shows every kind that is absent in a single failure. No purchase may be
    // without lines; each other kind must occur at least once.
    expect({
      empty: stored.some(({ receiving_items }) => !receiving_items.length),
      credit: purchases.some(({ pending_amount }) => Number(pending_amount) > 0),
      interstate: purchases.some(({ interState }) => interState === 'true'),
      discount: purchases.some(({ discount }) => discount !== '0'),
      box: lines.some(({ unit }) => unit === 'Box'),
      numbers: lines.some(({ uniqueDetails }) => uniqueDetails !== '[]')
    }).toEqual({ empty: false, credit: true, interstate: true, discount: true, box: true, numbers: true })
  })

  it('repeats no barcode, item code, item name, serial number or phone number', () => {
    // Codes of items and of their batches go into one list, since a batch that repeats any item's
    // code would be just as ambiguous when scanned.
    const barcodes = items.flatMap(({ info, batches }) => [
      info.item_number,
      ...Object.values(batches).flatMap(({ barcode }) => barcode || [])
    ])
    const units = shop
      .list<InventoryDocument>('inventory')
      .flatMap(({ stock }) => Object.values(stock).flatMap(({ uniqueDetails }) => Object.values(uniqueDetails ?? {})))
    // The first twelve digits determine the thirteenth, so a wrong check digit or a wrong length
    // makes the code differ from the recomputed one.
    expect(barcodes.filter(code => ean13(code.slice(0, 12)) !== code)).toEqual([])
    expect(repeated(barcodes)).toEqual([])
    expect(repeated(items.map(({ info }) => info.uniqueItemCode))).toEqual([])
    expect(repeated(items.map(({ info }) => info.name))).toEqual([])
    // A unit can carry several numbers; flattening them finds one that recurs in another unit or
    // within the same one.
    expect(repeated(units.flatMap(({ info }) => uniqueNumbers(info)))).toEqual([])
    expect(repeated(shop.list<CustomerDocument>('customer').map(({ phone_number }) => phone_number))).toEqual([])
  })
})
