/** How the demonstration shop's goods are written down: by category, by shelf, one line an item. */
export interface Category {
  name: string
  description: string
  shelves: Shelf[]
}

/** A sub-category with what its goods have in common. */
export interface Shelf {
  name: string
  hsn: string
  /** Percent of GST; 'slab' where it depends on the price. */
  gst: 0 | 5 | 12 | 18 | 28 | 'slab'
  cess?: true
  /** The price leaves the tax out; packed goods carry it inside. */
  isTaxOnTop?: true
  /** Unit of stock and sale, "Nos" when absent. */
  unit?: 'Kg' | 'Gram' | 'Litre' | 'Dozen' | 'Bunch' | 'Box'
  /** Days until a fresh delivery expires; absent for goods that keep. */
  keepsDays?: number
  reorderLevel: number
  items: Row[]
}

export type Row = [
  name: string,
  purchasePrice: number,
  mrp: number,
  sellingPrice: number,
  stock: number,
  special?: Special
]

export interface Special {
  /** What is left of earlier deliveries, beside `stock`. */
  older?: { stock: number; expiresInDays: number; sellingPrice: number }[]
  /** Also bought and sold by the box of so many … */
  box?: number
  /** … and by the carton of so many boxes. */
  carton?: number
  wholesalePrice?: number
  discount?: 'Festive' | 'Clearance'
  /** Values by attribute; `stock` is that of each combination. */
  variants?: Record<string, string[]>
  /** Sold unit by unit: what the serial numbers begin with, and IMEI numbers a unit. */
  serials?: { prefix: string; imeiCount: number }
  warrantyMonths?: number
  /** The price is typed when it is sold. */
  isPricedAtSale?: true
}
