import type { ItemBatch, StockEntry, UniqueDetails } from '../documents'
import type { Goods } from './goods'
import { attributes, idOf } from './masterData'
import { ean13, imei, scatter } from './numbers'
import { unitsInfo } from './prices'

const DAY_MS = 24 * 60 * 60 * 1000

export interface StockedBatch {
  batch: ItemBatch
  entry: StockEntry
  createdAt: number
}

interface Delivery {
  createdAt: number
  stock: number
  sellingPrice: number
  expiry?: string
  variant?: Pick<ItemBatch, 'barcode' | 'attributeInfo' | 'skuName'>
}

/** Oldest first: an item's last batch counts as its latest. */
export function stockedBatches(goods: Goods, today: number): StockedBatch[] {
  const deliveries = goods.special.variants ? variantDeliveries(goods, today) : plainDeliveries(goods, today)
  return deliveries.map(delivery => ({
    batch: itemBatch(goods, delivery),
    entry: stockEntry(goods, delivery.stock),
    createdAt: delivery.createdAt
  }))
}

/** Number 0 is the barcode of the item itself, the others are those of its variants. */
export const barcode = (itemId: number, variant: number) => ean13(`890${scatter(itemId * 100 + variant)}`)

function plainDeliveries({ stock, sellingPrice, shelf, special }: Goods, today: number): Delivery[] {
  const older = (special.older ?? []).map(({ expiresInDays, ...left }, index, { length }) => ({
    ...left,
    createdAt: today - (length - index + 1) * 30 * DAY_MS,
    expiry: dayAfter(expiresInDays, today)
  }))
  const expiry = shelf.keepsDays ? dayAfter(Math.ceil(shelf.keepsDays * 0.8), today) : undefined
  return [...older, { createdAt: today - 2 * DAY_MS, stock, sellingPrice, expiry }]
}

function variantDeliveries({ id, stock, sellingPrice, special }: Goods, today: number): Delivery[] {
  return combinations(special.variants ?? {}).map((values, index) => ({
    createdAt: today - 2 * DAY_MS + index,
    stock,
    sellingPrice,
    variant: {
      barcode: barcode(id, index + 1),
      attributeInfo: Object.fromEntries(values.map(({ attributeId, valueId }) => [attributeId, valueId])),
      skuName: values.map(({ name }) => name).join('/')
    }
  }))
}

/** Every choice of one value for each attribute. */
function combinations(variants: Record<string, string[]>) {
  const choices = Object.entries(variants).map(([name, valueNames]) => {
    const attribute = attributes[idOf(attributes, name) - 1]
    return Object.entries(attribute.values)
      .filter(([, value]) => valueNames.includes(value.name))
      .map(([valueId, value]) => ({ attributeId: attribute.id, valueId, name: value.name }))
  })
  return choices.reduce<(typeof choices)[number][]>((rows, values) => rows.flatMap(row => values.map(value => [...row, value])), [[]])
}

function itemBatch(goods: Goods, { createdAt, sellingPrice, expiry, variant }: Delivery): ItemBatch {
  return {
    stockKey: `id_${goods.id}_batch_${createdAt}`,
    barcode: '',
    unitsInfo: unitsInfo(goods, sellingPrice),
    ...(expiry && { expiry, batchId: `L${new Date(createdAt).toISOString().slice(2, 10).replaceAll('-', '')}` }),
    ...variant
  }
}

function stockEntry({ id, special: { serials } }: Goods, quantity: number): StockEntry {
  if (!serials) return { quantity }
  const info = (number: string): UniqueDetails => ({
    serialnumber: serials.prefix && `${serials.prefix}-${number}`,
    imeiNumbers: Array.from({ length: serials.imeiCount }, (_, slot) => imei(`35${slot}00${number}`))
  })
  const unit = (index: number) => ({ itemAvailable: true, sold: false, info: info(scatter(id * 100 + index)) })
  return { quantity, uniqueDetails: Object.fromEntries(Array.from({ length: quantity }, (_, index) => [index + 1, unit(index)])) }
}

function dayAfter(days: number, today: number): string {
  const date = new Date(today)
  date.setDate(date.getDate() + days)
  return date.toISOString()
}
