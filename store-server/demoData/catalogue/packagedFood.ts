/*
 * Lists the demonstration shop's packaged food and drink, from nuts and biscuits to ice cream, as
 * plain data. Each shelf gives the tax, reorder level and shelf life that its items share, and
 * each item line gives prices and stock, with an optional object for exceptions. `keepsDays` dates
 * a fresh delivery, while `older` describes what is left of earlier ones with a remaining life and
 * a price of their own. Gift Packs is the one shelf without `keepsDays`, and the one with a
 * `unit`, so its stock counts boxes. `catalogue` places this array after the staples and before
 * the home and care goods.
 */
import type { Category } from './shelf'

/**
 * `older` stock comes on top of the main figure: 36 packs of Cashews W320 and 8 older ones make
 * 44. Its price lies between the purchase price and the current selling price, here 272 between
 * 232 and 298. `expiresInDays` counts from today and may be negative: the 6 older packs of Mixture
 * South ran out 4 days ago. `box` does not change what stock counts, so 264 Glucose Biscuits are 5
 * boxes of 48 and 24 single packs. Loose toffee has no `unit` either, so its 860 are pieces. No
 * shelf sets `isTaxOnTop`, so selling prices include the tax, and none exceeds the MRP.
 */
export const packagedFood: Category[] = [
  {
    name: 'Dry Fruits & Nuts',
    description: 'Loose and in gift packs',
    shelves: [
      {
        name: 'Nuts',
        hsn: '0802',
        gst: 12,
        keepsDays: 240,
        reorderLevel: 8,
        items: [
          ['Almonds 250 g', 208, 290, 265, 42],
          ['Almonds 500 g', 405, 560, 515, 24],
          ['Cashews W320 250 g', 232, 325, 298, 36, { older: [{ stock: 8, expiresInDays: 40, sellingPrice: 272 }] }],
          ['Cashews Broken 250 g', 184, 255, 235, 19],
          ['Pistachios Salted 200 g', 242, 345, 315, 14],
          ['Walnut Kernels 200 g', 258, 370, 339, 6],
          ['Peanuts Raw 500 g', 68, 92, 86, 58],
          ['Melon Seeds 100 g', 58, 85, 79, 21]
        ]
      },
      {
        name: 'Dried Fruits',
        hsn: '0806',
        gst: 12,
        keepsDays: 240,
        reorderLevel: 8,
        items: [
          ['Raisins Golden 250 g', 88, 130, 118, 39],
          ['Dates Seedless 500 g', 112, 165, 149, 34],
          ['Figs Dried 200 g', 198, 285, 262, 11],
          ['Apricots Dried 200 g', 146, 215, 198, 8],
          ['Cranberries Dried 150 g', 132, 199, 185, 13],
          ['Coconut Dry, whole', 28, 42, 40, 46]
        ]
      },
      {
        name: 'Gift Packs',
        hsn: '2008',
        gst: 12,
        unit: 'Box',
        reorderLevel: 4,
        items: [
          ['Dry Fruit Gift Box, 4 kinds', 420, 699, 649, 16, { discount: 'Festive' }],
          ['Dry Fruit Gift Box, 6 kinds', 680, 1099, 999, 9, { discount: 'Festive' }]
        ]
      }
    ]
  },
  {
    name: 'Snacks & Biscuits',
    description: 'Biscuits, namkeen, chips and chocolate',
    shelves: [
      {
        name: 'Biscuits',
        hsn: '1905',
        gst: 18,
        keepsDays: 180,
        reorderLevel: 24,
        items: [
          ['Glucose Biscuits 80 g', 7.9, 10, 10, 264, { box: 48 }],
          ['Marie Biscuits 250 g', 28, 38, 36, 88, { box: 24 }],
          ['Cream Biscuits Orange 100 g', 15, 20, 20, 96],
          ['Cream Biscuits Chocolate 100 g', 15, 20, 20, 112],
          ['Digestive Biscuits 250 g', 46, 65, 62, 41],
          ['Salted Crackers 200 g', 30, 42, 40, 57],
          ['Coconut Cookies 150 g', 21, 30, 29, 64]
        ]
      },
      {
        name: 'Namkeen & Chips',
        hsn: '2106',
        gst: 12,
        keepsDays: 120,
        reorderLevel: 20,
        items: [
          ['Potato Chips Salted 52 g', 15, 20, 20, 138],
          ['Potato Chips Masala 52 g', 15, 20, 20, 126],
          ['Banana Chips 200 g', 62, 90, 85, 37],
          ['Mixture South 200 g', 44, 62, 59, 48, { older: [{ stock: 6, expiresInDays: -4, sellingPrice: 45 }] }],
          ['Sev Thin 200 g', 38, 55, 52, 12],
          ['Murukku 200 g', 46, 66, 62, 43],
          ['Roasted Chana 200 g', 34, 48, 46, 51]
        ]
      },
      {
        name: 'Chocolate & Sweets',
        hsn: '1806',
        gst: 18,
        keepsDays: 240,
        reorderLevel: 20,
        items: [
          ['Milk Chocolate Bar 40 g', 31, 40, 40, 94, { box: 20 }],
          ['Dark Chocolate 70% 80 g', 98, 150, 140, 26],
          ['Wafer Chocolate 25 g', 15.5, 20, 20, 118],
          ['Toffee Mango, loose', 0.75, 1, 1, 860],
          ['Gulab Jamun Tin 1 kg', 172, 245, 229, 17],
          ['Soan Papdi 250 g', 68, 105, 96, 0, { discount: 'Festive' }]
        ]
      }
    ]
  },
  {
    name: 'Beverages',
    description: 'Tea, coffee, juice, water and soft drinks',
    shelves: [
      {
        name: 'Tea & Coffee',
        hsn: '0902',
        gst: 5,
        keepsDays: 360,
        reorderLevel: 12,
        items: [
          ['Tea Dust Strong 250 g', 92, 130, 122, 63],
          ['Tea Leaf Assam 500 g', 214, 290, 269, 34],
          ['Green Tea, 25 bags', 108, 165, 152, 22],
          ['Filter Coffee 80:20 200 g', 118, 160, 149, 48],
          ['Instant Coffee Jar 50 g', 132, 180, 169, 9],
          ['Malt Drink Chocolate 500 g', 188, 265, 245, 28]
        ]
      },
      {
        name: 'Juices & Squashes',
        hsn: '2009',
        gst: 12,
        keepsDays: 180,
        reorderLevel: 12,
        items: [
          ['Mango Drink 600 ml', 29, 40, 38, 74, { box: 24 }],
          ['Orange Juice 1 L', 82, 120, 112, 32],
          ['Mixed Fruit Juice 1 L', 80, 118, 110, 36, { older: [{ stock: 11, expiresInDays: 14, sellingPrice: 89 }] }],
          ['Tender Coconut Water 200 ml', 34, 50, 48, 41],
          ['Lemon Squash 750 ml', 98, 145, 135, 13]
        ]
      },
      {
        name: 'Soft Drinks',
        hsn: '2202',
        gst: 28,
        cess: true,
        keepsDays: 120,
        reorderLevel: 24,
        items: [
          ['Cola 750 ml', 25.5, 40, 40, 92, { box: 12 }],
          ['Lemon Soda 750 ml', 25.5, 40, 40, 78, { box: 12 }],
          ['Orange Soda 750 ml', 25.5, 40, 40, 21],
          ['Tonic Water 300 ml', 38, 60, 58, 26],
          ['Energy Drink 250 ml', 78, 115, 110, 33]
        ]
      },
      {
        name: 'Water',
        hsn: '2201',
        gst: 18,
        keepsDays: 180,
        reorderLevel: 48,
        items: [
          ['Drinking Water 1 L', 12, 20, 20, 212, { box: 12 }],
          ['Drinking Water 20 L can', 48, 90, 80, 27],
          ['Sparkling Water 500 ml', 32, 55, 50, 18]
        ]
      }
    ]
  },
  {
    name: 'Breakfast & Instant Food',
    description: 'Cereals, noodles, mixes, sauces and spreads',
    shelves: [
      {
        name: 'Cereals',
        hsn: '1904',
        gst: 18,
        keepsDays: 270,
        reorderLevel: 10,
        items: [
          ['Corn Flakes 475 g', 138, 199, 185, 38],
          ['Chocolate Flakes 375 g', 142, 205, 192, 24],
          ['Rolled Oats 1 kg', 142, 210, 189, 42, { older: [{ stock: 5, expiresInDays: 30, sellingPrice: 165 }] }],
          ['Muesli Fruit & Nut 400 g', 208, 310, 285, 9]
        ]
      },
      {
        name: 'Noodles & Mixes',
        hsn: '1902',
        gst: 12,
        keepsDays: 240,
        reorderLevel: 20,
        items: [
          ['Instant Noodles Masala 70 g', 11.2, 14, 14, 286, { box: 48 }],
          ['Vermicelli Roasted 450 g', 42, 60, 57, 51],
          ['Pasta Penne 500 g', 58, 85, 79, 34],
          ['Idli Mix 500 g', 76, 110, 102, 31],
          ['Dosa Mix 500 g', 76, 110, 102, 27],
          ['Upma Cup 80 g', 32, 50, 48, 44]
        ]
      },
      {
        name: 'Sauces, Pickles & Spreads',
        hsn: '2103',
        gst: 12,
        keepsDays: 300,
        reorderLevel: 10,
        items: [
          ['Tomato Ketchup 500 g', 78, 115, 105, 53],
          ['Chilli Sauce 200 g', 38, 58, 54, 29],
          ['Soya Sauce 200 g', 36, 55, 51, 26],
          ['Mixed Fruit Jam 500 g', 102, 155, 142, 35],
          ['Peanut Butter Crunchy 350 g', 118, 175, 159, 22],
          ['Mango Pickle 400 g', 76, 115, 106, 40],
          ['Lime Pickle 400 g', 72, 110, 101, 7],
          ['Honey 250 g', 98, 150, 138, 36],
          ['Vinegar White 500 ml', 28, 45, 42, 32]
        ]
      }
    ]
  },
  {
    name: 'Frozen & Ice Cream',
    description: 'Kept at -18 °C',
    shelves: [
      {
        name: 'Frozen Food',
        hsn: '0710',
        gst: 5,
        keepsDays: 300,
        reorderLevel: 10,
        items: [
          ['Green Peas Frozen 500 g', 58, 90, 82, 48],
          ['Sweet Corn Frozen 500 g', 62, 95, 88, 33],
          ['Mixed Vegetables Frozen 500 g', 60, 92, 85, 21],
          ['French Fries 420 g', 78, 120, 110, 37],
          ['Parotta Frozen, pack of 5', 66, 99, 92, 28],
          ['Veg Momos, pack of 12', 92, 145, 132, 5],
          ['Samosa Frozen, pack of 10', 88, 135, 124, 19]
        ]
      },
      {
        name: 'Ice Cream',
        hsn: '2105',
        gst: 18,
        keepsDays: 240,
        reorderLevel: 12,
        items: [
          ['Ice Cream Vanilla 700 ml', 118, 180, 165, 26],
          ['Ice Cream Chocolate 700 ml', 132, 200, 185, 22],
          ['Ice Cream Mango 700 ml', 128, 195, 179, 0],
          ['Ice Cream Cup Butterscotch 100 ml', 22, 35, 35, 74],
          ['Choco Bar 60 ml', 15, 25, 25, 96],
          ['Kulfi Stick 60 ml', 19, 30, 30, 63],
          ['Ice Cream Strawberry 700 ml', 118, 180, 165, 15],
          ['Ice Cream Cone 110 ml', 28, 45, 45, 52]
        ]
      }
    ]
  }
]
