/*
 * Turns one demo article into the batches it is stocked in, each paired with its stock entry.
 * Goods first become deliveries, either one for each combination of variants or the older lots
 * followed by the current one. The position of a delivery in that list then goes into its stock
 * key, batch number and serial numbers. Reordering deliveries therefore changes the identities
 * that sales made earlier refer to.
 */
import type { ItemBatch, StockEntry, UniqueDetails } from '../documents'
import { DAY_MS, dateAfter } from './dates'
import type { Goods } from './goods'
import { attributes, idOf } from './masterData'
import { ean13, imei, scatter } from './numbers'
import { unitsInfo } from './prices'

/** The same on every run, so that sales made later find the batches of goods made before. */
const FIRST_BATCH_AT = Date.UTC(2025, 0, 6)

export interface StockedBatch {
  batch: ItemBatch
  entry: StockEntry
}

/**
 * The common form of both kinds of goods, so that the steps after it need not know where a
 * delivery came from.
 */
interface Delivery {
  stock: number
  sellingPrice: number
  expiry?: string
  variant?: Pick<ItemBatch, 'barcode' | 'attributeInfo' | 'skuName'>
}

/** Oldest first: an item's last batch counts as its latest. */
export function stockedBatches(goods: Goods, today: number): StockedBatch[] {
  // Variants win: goods that have them get neither older lots nor an expiry date.
  const deliveries = goods.special.variants ? variantDeliveries(goods) : plainDeliveries(goods, today)
  return deliveries.map((delivery, index) => ({
    batch: itemBatch(goods, delivery, index),
    entry: stockEntry(goods, delivery.stock, index)
  }))
}

/** Number 0 is the barcode of the item itself, the others are those of its variants. */
export const barcode = (itemId: number, variant: number) => ean13(`890${scatter(itemId * 100 + variant)}`)

function plainDeliveries({ stock, sellingPrice, shelf, special }: Goods, today: number): Delivery[] {
  // The days count from today and may be negative: -2 gives a lot that has already expired.
  const older = (special.older ?? []).map(({ expiresInDays, ...left }) => ({
    ...left,
    expiry: dateAfter(expiresInDays, today)
  }))
  // The current lot comes last because the last batch counts as the latest. Its expiry lies at
  // four fifths of the shelf life, rounded up: 21 days give 16.8 and so 17. Goods without a shelf
  // life get no date.
  return [
    ...older,
    { stock, sellingPrice, expiry: shelf.keepsDays ? dateAfter(Math.ceil(shelf.keepsDays * 0.8), today) : undefined }
  ]
}

function variantDeliveries({ id, stock, sellingPrice, special }: Goods): Delivery[] {
  // Counting starts at 1 because 0 is the item's own barcode: the second variant of item 7 is made
  // from 702.
  return combinations(special.variants ?? {}).map((values, index) => ({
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
  // Values come in the order of the attribute, not in that of the names asked for, and a name that
  // the attribute lacks is dropped. Ids count from 1, hence the step back to the array index.
  const choices = Object.entries(variants).map(([name, valueNames]) => {
    const attribute = attributes[idOf(attributes, name) - 1]
    return Object.entries(attribute.values)
      .filter(([, value]) => valueNames.includes(value.name))
      .map(([valueId, value]) => ({ attributeId: attribute.id, valueId, name: value.name }))
  })
  // Starts from one empty row and extends each row by every value of the next attribute. Two sizes
  // and three colours give six rows, the first attribute changing slowest. An attribute left
  // without values leaves no rows at all.
  return choices.reduce<(typeof choices)[number][]>(
    (rows, values) => rows.flatMap(row => values.map(value => [...row, value])),
    [[]]
  )
}

/**
 * The variant is spread last so that its barcode replaces the empty one. A batch number is given
 * only together with an expiry date. Keys lie one day apart, so batches of one item never share a
 * key.
 */
function itemBatch(goods: Goods, { sellingPrice, expiry, variant }: Delivery, index: number): ItemBatch {
  return {
    stockKey: `id_${goods.id}_batch_${FIRST_BATCH_AT + index * DAY_MS}`,
    barcode: '',
    unitsInfo: unitsInfo(goods, sellingPrice),
    ...(expiry && { expiry, batchId: `L${scatter(goods.id * 100 + index).slice(0, 6)}` }),
    ...variant
  }
}

function stockEntry({ id, special: { serials } }: Goods, quantity: number, batchIndex: number): StockEntry {
  if (!serials) return { quantity }
  // The slot goes into the digits, so that the IMEI numbers of one unit differ from each other.
  const info = (number: string): UniqueDetails => ({
    serialnumber: serials.prefix && `${serials.prefix}-${number}`,
    imeiNumbers: Array.from({ length: serials.imeiCount }, (_, slot) => imei(`35${slot}00${number}`))
  })
  // Item 12, batch 1, unit 3 gives 1213. These numbers stay distinct as long as a batch has at
  // most ten units and an item at most ten batches.
  const unit = (index: number) => ({
    itemAvailable: true,
    sold: false,
    info: info(scatter(id * 100 + batchIndex * 10 + index))
  })
  // Units are keyed from 1, and a quantity of 0 gives an empty record.
  return {
    quantity,
    uniqueDetails: Object.fromEntries(Array.from({ length: quantity }, (_, index) => [index + 1, unit(index)]))
  }
}
