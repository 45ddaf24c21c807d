import type { Category } from './shelf'

/** The last of the catalogue: the demonstration shop has neither sold nor bought these. */
export const kitchen: Category = {
  name: 'Kitchen',
  description: 'Made in the shop, and what it is made of',
  shelves: [
    {
      name: 'Kitchen, by weight',
      hsn: '1006',
      gst: 0,
      unit: 'Kg',
      reorderLevel: 2,
      items: [
        ['Kitchen Rice, loose', 40, 52, 52, 25, { older: [{ stock: 5, expiresInDays: 120, sellingPrice: 48 }] }],
        ['Kitchen Dal, loose', 120, 149, 149, 6],
        ['Idli Batter', 24, 70, 70, 0]
      ]
    },
    {
      name: 'Kitchen, ready to sell',
      hsn: '2106',
      gst: 5,
      reorderLevel: 2,
      items: [
        ['Idli Batter Pack 500 g', 12, 45, 40, 8],
        ['Steamed Idli, plate of 4', 6, 40, 40, 4]
      ]
    }
  ]
}
