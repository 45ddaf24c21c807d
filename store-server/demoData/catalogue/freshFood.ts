/*
 * Describes the fresh part of the demo shop as plain data, nested as categories, shelves and item
 * rows. What the goods of a shelf have in common, such as tax rate, unit and days of keeping,
 * stands once on the shelf, while a row holds only what differs. Rows are read by position, and an
 * optional object at the end carries the exceptions, such as older lots or a price asked for at
 * the sale. An item that needs another tax rate or shelf life therefore needs another shelf, as
 * the two bakery shelves show: they share an hsn but not a gst.
 */
import type { Category } from './shelf'

/**
 * In each row the fourth number is neither below the second nor above the third, so keep to that
 * order when adding goods. Older lots stand with the earliest expiry first, since the batches are
 * made in this order with the current lot after them. Paneer Fresh 200 g shows all cases: one lot
 * expired two days ago, one has three days left, and the current one, from keepsDays 20, gets 16
 * days. Shelves without keepsDays, such as the fruits, give batches without an expiry date. The
 * row priced at the sale has zeros for its three prices.
 */
export const freshFood: Category[] = [
  {
    name: 'Fruits & Vegetables',
    description: 'Fresh every morning, sold by weight',
    shelves: [
      {
        name: 'Fruits',
        hsn: '0810',
        gst: 0,
        unit: 'Kg',
        reorderLevel: 8,
        items: [
          ['Apple Royal Gala', 148, 198, 198, 42.5],
          ['Apple Green', 172, 229, 229, 18.25],
          ['Orange Nagpur', 62, 89, 89, 36.4],
          ['Sweet Lime', 48, 72, 72, 27.8],
          ['Grapes Black Seedless', 88, 129, 129, 14.6],
          ['Papaya', 26, 42, 42, 31.2],
          ['Watermelon', 14, 24, 24, 86.5],
          ['Pomegranate', 142, 189, 189, 5.75],
          ['Guava', 44, 68, 68, 0]
        ]
      },
      {
        name: 'Vegetables',
        hsn: '0709',
        gst: 0,
        unit: 'Kg',
        reorderLevel: 10,
        items: [
          ['Onion', 24, 36, 36, 118.5, { wholesalePrice: 31 }],
          ['Potato', 21, 32, 32, 134.2, { wholesalePrice: 27 }],
          ['Tomato', 26, 42, 42, 64.8],
          ['Brinjal', 28, 46, 46, 19.3],
          ['Lady Finger', 36, 56, 56, 21.7],
          ['Cucumber', 22, 36, 36, 26.1],
          ['Carrot', 38, 58, 58, 33.1],
          ['Beans French', 52, 78, 78, 17.4],
          ['Cauliflower', 30, 48, 48, 22.6],
          ['Capsicum Green', 46, 72, 72, 12.9],
          ['Ginger', 92, 138, 138, 7.35],
          ['Garlic', 148, 210, 210, 11.2]
        ]
      },
      {
        name: 'Leafy Greens',
        hsn: '0709',
        gst: 0,
        unit: 'Bunch',
        reorderLevel: 10,
        items: [
          ['Coriander Leaves', 7, 12, 12, 46],
          ['Spinach', 11, 18, 18, 38],
          ['Mint Leaves', 6, 10, 10, 4],
          ['Curry Leaves', 4, 8, 8, 52]
        ]
      },
      {
        name: 'Bananas',
        hsn: '0803',
        gst: 0,
        unit: 'Dozen',
        reorderLevel: 5,
        items: [
          ['Banana Robusta', 38, 56, 56, 32],
          ['Banana Small Yelakki', 62, 88, 88, 19]
        ]
      }
    ]
  },
  {
    name: 'Dairy & Eggs',
    description: 'Milk, curd, butter, cheese and eggs',
    shelves: [
      {
        name: 'Milk & Curd',
        hsn: '0401',
        gst: 0,
        keepsDays: 4,
        reorderLevel: 20,
        items: [
          ['Toned Milk 500 ml', 23, 27, 27, 148],
          ['Full Cream Milk 500 ml', 30, 35, 35, 96],
          ['Full Cream Milk 1 L', 59, 68, 68, 54],
          ['Curd Cup 200 g', 20, 25, 25, 62, { older: [{ stock: 7, expiresInDays: 1, sellingPrice: 20 }] }],
          ['Curd Pouch 500 g', 31, 37, 37, 71],
          ['Buttermilk Spiced 200 ml', 10, 14, 13, 83],
          ['Lassi Sweet 200 ml', 16, 24, 23, 45],
          ['Yogurt Strawberry 100 g', 22, 32, 30, 29]
        ]
      },
      {
        name: 'Butter & Cheese',
        hsn: '0405',
        gst: 12,
        keepsDays: 150,
        reorderLevel: 12,
        items: [
          ['Table Butter 100 g', 49, 58, 57, 64],
          ['Table Butter 500 g', 238, 285, 279, 28, { older: [{ stock: 9, expiresInDays: 24, sellingPrice: 259 }] }],
          ['Unsalted Butter 100 g', 52, 62, 61, 23],
          ['Cheese Slices 200 g', 118, 145, 139, 36],
          ['Cheese Cubes 200 g', 112, 138, 134, 31],
          ['Cheese Spread 180 g', 86, 110, 105, 11],
          ['Mozzarella Block 200 g', 112, 140, 134, 17]
        ]
      },
      {
        name: 'Paneer',
        hsn: '0406',
        gst: 5,
        keepsDays: 20,
        reorderLevel: 10,
        items: [
          [
            'Paneer Fresh 200 g',
            72,
            92,
            88,
            44,
            {
              older: [
                { stock: 5, expiresInDays: -2, sellingPrice: 70 },
                { stock: 8, expiresInDays: 3, sellingPrice: 79 }
              ]
            }
          ],
          ['Paneer Fresh 500 g', 172, 215, 205, 16],
          ['Tofu Firm 200 g', 58, 80, 75, 9]
        ]
      },
      {
        name: 'Eggs',
        hsn: '0407',
        gst: 0,
        keepsDays: 21,
        reorderLevel: 60,
        items: [
          ['Egg White, loose', 5.6, 7, 7, 420, { box: 30 }],
          ['Eggs Brown, pack of 6', 52, 69, 66, 34],
          ['Eggs Country, pack of 6', 70, 92, 89, 0]
        ]
      }
    ]
  },
  {
    name: 'Bakery',
    description: 'Bread, buns, rusks and cakes',
    shelves: [
      {
        name: 'Bread & Buns',
        hsn: '1905',
        gst: 0,
        keepsDays: 5,
        reorderLevel: 12,
        items: [
          ['Bread White 400 g', 34, 45, 45, 38],
          ['Bread Brown 400 g', 40, 52, 52, 31],
          ['Bread Multigrain 400 g', 48, 62, 60, 19],
          ['Bread Milk 300 g', 29, 38, 38, 24],
          ['Pav, pack of 6', 24, 34, 34, 42],
          ['Burger Buns, pack of 4', 29, 40, 40, 15],
          ['Pizza Base, pack of 2', 38, 52, 50, 6]
        ]
      },
      {
        name: 'Cakes & Rusks',
        hsn: '1905',
        gst: 18,
        keepsDays: 90,
        reorderLevel: 10,
        items: [
          ['Elaichi Rusk 300 g', 42, 55, 53, 47],
          ['Suji Rusk 300 g', 40, 52, 50, 39],
          ['Fruit Cake Slice 60 g', 15, 20, 20, 68],
          ['Chocolate Cake Slice 60 g', 16, 22, 22, 54, { older: [{ stock: 12, expiresInDays: 9, sellingPrice: 16 }] }],
          ['Plum Cake 250 g', 112, 160, 149, 14, { discount: 'Clearance' }],
          ['Vanilla Muffins, pack of 4', 58, 80, 78, 22],
          ['Khari Biscuit 200 g', 46, 65, 62, 33],
          ['Butter Cookies 200 g', 68, 95, 90, 26],
          ['Bread Sticks 100 g', 34, 52, 49, 18],
          ['Birthday Cake to order', 0, 0, 0, 10, { isPricedAtSale: true }]
        ]
      }
    ]
  }
]
