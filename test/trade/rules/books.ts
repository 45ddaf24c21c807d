/** After every step: the stock, the serial numbers and the debts of the whole shop. */
import { openCredits } from '../../../src/credit/openCredits'
import type { InventoryDocument, ItemDocument, PersonDocument, StockEntry } from '../../../store-server/documents'
import { readBill, SIDES, storedBill } from '../clientView'
import { RETAIL_PRICES } from '../firstData'
import { HAIR, sum, ZERO, type Fraction } from '../fractions'
import { batchOnShelf, KINDS, lotOf, type Kind } from '../model'
import type { Shop } from '../shop'

export function checkBooks(shop: Shop): void {
  const items = shop.ofType<ItemDocument>('item')
  for (const item of items) {
    checkStock(shop, item)
    checkCard(shop, item)
  }
  checkSerials(shop, items)
  for (const kind of KINDS) checkDebts(shop, kind)
}

const inventoryOf = (shop: Shop, item_id: number) => shop.docs[`inventory_${item_id}`] as InventoryDocument

function checkStock(shop: Shop, { item_id, batches, info }: ItemDocument): void {
  const inventory = inventoryOf(shop, item_id)
  const movements = Object.values(inventory.transactions)
  const known = [...shop.stock.keys()].filter(lot => lot.startsWith(`${item_id}/`))
  const lots = new Map<string, Fraction>(known.map(lot => [lot, ZERO]))
  for (const [stockKey, entry] of Object.entries(inventory.stock)) {
    const lot = lotOf(item_id, batches[stockKey])
    const { quantity } = entry
    const moved = sum(movements.filter(one => one.trans_stockKey === stockKey).map(one => one.trans_inventory))
    shop.insist(moved.isNear(quantity), 'stock equals its movements', `${lot}: ${quantity}, moved ${moved}`)
    lots.set(lot, lots.get(lot)?.plus(quantity) ?? sum([quantity]))
    const count = numbersFree(entry).length
    if (info.is_serialized)
      shop.insist(count === quantity, 'stock equals its serial numbers', `${quantity}, ${count} numbers`)
  }
  for (const [lot, quantity] of lots) {
    const wanted = shop.stock.get(lot) ?? ZERO
    shop.insist(quantity.isNear(wanted, 1e-5), 'stock equals the model', `${lot}: ${quantity}, not ${wanted}`)
  }
  shop.insist(sum([...lots.values()]).isNear(inventory.quantity), 'stock equals its batches', info.name)
}

/** Each size has a price of its own, and the card only one. */
function checkCard(shop: Shop, item: ItemDocument): void {
  const { info, item_id } = item
  if (info.hasVariants) return
  const batch = batchOnShelf(shop, item)
  const [shown, taken] = [info, batch].map(
    ({ unitsInfo }) => unitsInfo[info.baseUnitId].pProfilesData[RETAIL_PRICES].sellingPrice
  )
  shop.check(shown === taken, 'a card shows what the till takes', `${shown}, not ${taken} as ${lotOf(item_id, batch)}`)
}

const numbersFree = ({ uniqueDetails = {} }: StockEntry): string[] =>
  Object.values(uniqueDetails)
    .filter(unit => unit.itemAvailable && !unit.sold)
    .map(unit => unit.info.serialnumber)

function checkSerials(shop: Shop, items: ItemDocument[]): void {
  const offered = items.flatMap(({ item_id, batches }) =>
    Object.entries(inventoryOf(shop, item_id).stock).flatMap(([stockKey, entry]) =>
      numbersFree(entry).map(number => ({ number, lot: lotOf(item_id, batches[stockKey]) }))
    )
  )
  const shown = offered.map(({ number, lot }) => `${number} ${lot}`).sort()
  const isOnce = new Set(offered.map(({ number }) => number)).size === offered.length
  shop.insist(isOnce, 'a serial number is in one place', shown.join(', '))
  const isListed = (lot?: string): boolean => Boolean(lot) && !shop.docs[`item_${parseInt(lot!)}`].deleted
  const wanted = [...shop.serials].filter(([, lot]) => isListed(lot)).map(entry => entry.join(' '))
  shop.insist(
    shown.join() === wanted.sort().join(),
    'serial numbers equal the model',
    `${shown.join()}, not ${wanted.join()}`
  )
}

export const debtOf = ({ bills }: Shop, kind: Kind, person_id: number): Fraction =>
  sum(bills.filter(bill => bill.kind === kind && !bill.isGone && bill.cart.person === person_id).map(bill => bill.debt))

function checkDebts(shop: Shop, kind: Kind): void {
  const side = SIDES[kind]
  const standing = shop.bills.filter(bill => bill.kind === kind && !bill.isGone)
  const onCredit = standing.filter(bill => bill.cart.payments[side.credit]).map(bill => storedBill(shop, bill).record)
  const returns = shop.ofType(side.returnType).map(doc => readBill(doc, kind).record)
  const dues = openCredits(onCredit, returns, side)
  for (const { person_id, credit_balance } of shop.ofType<PersonDocument>(side.person)) {
    const debt = debtOf(shop, kind, person_id)
    const due = sum(dues.filter(one => one.personId === person_id).map(one => one.due))
    shop.insist(
      debt.isNear(Number(credit_balance)) && debt.isNear(due, HAIR),
      `a ${side.person}'s balance equals the open bills`,
      `balance ${credit_balance}, bills ${due}, model ${debt}`
    )
  }
}
