/*
 * Lists the demonstration shop's rice, flour, pulses, oils, spices, sugar and salt as plain data.
 * Many goods appear twice: loose, on a shelf with a `unit`, and packed, on a shelf counted in
 * "Nos". On a shelf with a `unit`, prices, stock and `reorderLevel` are all in that unit, so
 * moving an item between the two kinds of shelf means restating its numbers. The loose shelves
 * have no `keepsDays`, nor do those for sugar and salt, so their goods carry no expiry. The same
 * `hsn` can bear different tax: rice under 1006 is at 0 loose and at 5 packed.
 */
import type { Category } from './shelf'

/**
 * Stock may be a fraction where goods are weighed or poured, such as 412.5 kg of Sona Masoori or
 * 9.25 litres of coconut oil. Loose goods sell at their MRP, and a `wholesalePrice` lies between
 * purchase and selling price, as 58 does between 51 and 64. `carton` counts boxes, not pieces: a
 * carton of Sunflower Oil is 4 boxes of 12, or 48 pouches, so 164 pouches are 3 cartons, 1 box and
 * 8 singles. Spices by the gram are priced for one gram, so Saffron at 290 is not the price of a
 * pack, and its 38 grams are below the reorder level of 50.
 */
export const staples: Category[] = [
  {
    name: 'Rice, Flour & Grains',
    description: 'Loose by the kilogram and packed',
    shelves: [
      {
        name: 'Rice, loose',
        hsn: '1006',
        gst: 0,
        unit: 'Kg',
        reorderLevel: 40,
        items: [
          ['Sona Masoori Rice, loose', 51, 64, 64, 412.5, { wholesalePrice: 58 }],
          ['Idli Rice, loose', 38, 48, 48, 236.2, { wholesalePrice: 43 }],
          ['Boiled Rice, loose', 44, 56, 56, 28.4],
          ['Red Rice, loose', 62, 84, 84, 74.6]
        ]
      },
      {
        name: 'Rice, packed',
        hsn: '1006',
        gst: 5,
        keepsDays: 540,
        reorderLevel: 10,
        items: [
          [
            'Basmati Rice Classic 1 kg',
            118,
            165,
            149,
            58,
            { older: [{ stock: 16, expiresInDays: 160, sellingPrice: 139 }] }
          ],
          ['Basmati Rice Classic 5 kg', 565, 790, 715, 22],
          ['Basmati Rice Everyday 1 kg', 78, 110, 98, 64],
          ['Basmati Rice Broken 5 kg', 270, 375, 339, 13],
          ['Sona Masoori Rice 25 kg', 1340, 1725, 1590, 17, { wholesalePrice: 1520 }]
        ]
      },
      {
        name: 'Flour',
        hsn: '1101',
        gst: 5,
        keepsDays: 120,
        reorderLevel: 15,
        items: [
          ['Whole Wheat Atta 1 kg', 46, 62, 58, 84],
          ['Whole Wheat Atta 5 kg', 214, 285, 262, 46, { older: [{ stock: 6, expiresInDays: 18, sellingPrice: 239 }] }],
          ['Whole Wheat Atta 10 kg', 418, 550, 509, 21],
          ['Maida 500 g', 21, 30, 28, 73],
          ['Besan 500 g', 49, 68, 64, 66],
          ['Rice Flour 500 g', 27, 38, 36, 41],
          ['Ragi Flour 1 kg', 52, 72, 69, 38],
          ['Corn Flour 100 g', 17, 25, 24, 57]
        ]
      },
      {
        name: 'Other Grains',
        hsn: '1103',
        gst: 5,
        keepsDays: 180,
        reorderLevel: 15,
        items: [
          ['Sooji Fine 500 g', 24, 34, 32, 62],
          ['Rava Bansi 500 g', 26, 36, 34, 49],
          ['Poha Thick 500 g', 31, 44, 41, 58],
          ['Dalia 500 g', 29, 42, 39, 8],
          ['Sabudana 500 g', 44, 62, 58, 36]
        ]
      }
    ]
  },
  {
    name: 'Dals & Pulses',
    description: 'Cleaned and sorted',
    shelves: [
      {
        name: 'Dals, loose',
        hsn: '0713',
        gst: 0,
        unit: 'Kg',
        reorderLevel: 20,
        items: [
          ['Toor Dal, loose', 138, 168, 168, 96.4, { wholesalePrice: 158 }],
          ['Moong Dal, loose', 104, 128, 128, 72.8],
          ['Urad Dal, loose', 122, 149, 149, 64.5],
          ['Chana Dal, loose', 78, 98, 98, 88.2],
          ['Masoor Dal, loose', 84, 106, 106, 12.6]
        ]
      },
      {
        name: 'Dals, packed',
        hsn: '0713',
        gst: 5,
        keepsDays: 270,
        reorderLevel: 12,
        items: [
          ['Toor Dal 500 g', 76, 105, 96, 54],
          ['Toor Dal 1 kg', 149, 205, 185, 47],
          ['Moong Dal 500 g', 58, 80, 74, 43],
          ['Urad Dal Whole 500 g', 66, 90, 84, 38],
          ['Urad Gota 1 kg', 134, 180, 169, 26],
          ['Masoor Dal 500 g', 48, 66, 62, 0]
        ]
      },
      {
        name: 'Whole Pulses',
        hsn: '0713',
        gst: 5,
        keepsDays: 270,
        reorderLevel: 12,
        items: [
          ['Kabuli Chana 500 g', 68, 95, 88, 49],
          ['Kala Chana 500 g', 44, 62, 57, 52],
          ['Rajma Chitra 500 g', 76, 105, 98, 37],
          ['Rajma Red 500 g', 72, 98, 92, 33],
          ['Green Moong Whole 500 g', 58, 80, 75, 45],
          ['Lobia 500 g', 54, 75, 70, 9],
          ['Green Peas Dried 500 g', 41, 58, 54, 42],
          ['Soya Chunks 200 g', 34, 48, 45, 61],
          ['Horse Gram 500 g', 42, 60, 56, 24],
          ['Moth Beans 500 g', 52, 75, 70, 16]
        ]
      }
    ]
  },
  {
    name: 'Oils & Ghee',
    description: 'For cooking and for the lamp',
    shelves: [
      {
        name: 'Cooking Oil',
        hsn: '1512',
        gst: 5,
        keepsDays: 270,
        reorderLevel: 18,
        items: [
          ['Sunflower Oil 1 L pouch', 118, 149, 138, 164, { box: 12, carton: 4 }],
          ['Sunflower Oil 5 L can', 598, 760, 699, 26],
          ['Groundnut Oil 1 L', 158, 205, 189, 72, { older: [{ stock: 14, expiresInDays: 45, sellingPrice: 175 }] }],
          ['Groundnut Oil 5 L can', 790, 1010, 939, 11],
          ['Rice Bran Oil 1 L', 122, 160, 146, 58],
          ['Mustard Oil 1 L', 138, 182, 168, 44],
          ['Coconut Oil 500 ml', 112, 148, 139, 53],
          ['Sesame Oil 500 ml', 148, 198, 185, 32],
          ['Palm Oil 1 L pouch', 92, 118, 109, 87, { box: 12 }],
          ['Olive Oil Extra Virgin 500 ml', 462, 675, 599, 12]
        ]
      },
      {
        name: 'Oil, loose',
        hsn: '1508',
        gst: 5,
        unit: 'Litre',
        reorderLevel: 15,
        items: [
          ['Groundnut Oil, wood pressed, loose', 248, 310, 310, 46.5],
          ['Coconut Oil, wood pressed, loose', 286, 360, 360, 9.25]
        ]
      },
      {
        name: 'Ghee & Vanaspati',
        hsn: '0405',
        gst: 12,
        keepsDays: 270,
        reorderLevel: 10,
        items: [
          ['Cow Ghee 200 ml', 124, 158, 149, 46],
          ['Cow Ghee 500 ml', 288, 365, 342, 38, { older: [{ stock: 10, expiresInDays: 35, sellingPrice: 315 }] }],
          ['Cow Ghee 1 L', 558, 710, 665, 24, { wholesalePrice: 632 }],
          ['Buffalo Ghee 500 ml', 276, 348, 329, 15],
          ['Vanaspati 500 g', 68, 88, 82, 31],
          ['Lamp Oil 500 ml', 78, 110, 102, 42]
        ]
      }
    ]
  },
  {
    name: 'Spices, Salt & Sugar',
    description: 'Whole, ground and blended',
    shelves: [
      {
        name: 'Whole Spices',
        hsn: '0910',
        gst: 5,
        keepsDays: 365,
        reorderLevel: 12,
        items: [
          ['Cumin Seeds 100 g', 42, 60, 56, 68],
          ['Mustard Seeds 100 g', 12, 18, 17, 84],
          ['Black Pepper 50 g', 48, 68, 64, 47],
          ['Cloves 25 g', 34, 50, 47, 33],
          ['Cinnamon 50 g', 28, 42, 39, 7],
          ['Dry Red Chilli 100 g', 32, 48, 45, 52]
        ]
      },
      {
        name: 'Spices, by the gram',
        hsn: '0908',
        gst: 5,
        unit: 'Gram',
        reorderLevel: 50,
        items: [
          ['Cardamom Green, loose', 2.9, 3.8, 3.8, 640],
          ['Saffron, loose', 212, 290, 290, 38]
        ]
      },
      {
        name: 'Ground Spices & Blends',
        hsn: '0910',
        gst: 5,
        keepsDays: 365,
        reorderLevel: 12,
        items: [
          ['Turmeric Powder 100 g', 24, 35, 33, 92],
          ['Red Chilli Powder 100 g', 38, 55, 52, 86, { older: [{ stock: 18, expiresInDays: 42, sellingPrice: 45 }] }],
          ['Coriander Powder 100 g', 26, 38, 36, 74],
          ['Garam Masala 50 g', 34, 50, 47, 61],
          ['Sambar Powder 100 g', 42, 60, 57, 66],
          ['Rasam Powder 100 g', 40, 58, 55, 48],
          ['Chicken Masala 50 g', 28, 40, 38, 43],
          ['Chaat Masala 50 g', 26, 38, 36, 39]
        ]
      },
      {
        name: 'Salt, Sugar & Jaggery',
        hsn: '1701',
        gst: 5,
        reorderLevel: 25,
        items: [
          ['Sugar 1 kg', 42, 54, 49, 176, { box: 25 }],
          ['Sugar 5 kg', 206, 260, 239, 32],
          ['Jaggery Block 500 g', 36, 50, 46, 54],
          ['Jaggery Powder 500 g', 44, 62, 58, 39],
          ['Brown Sugar 500 g', 58, 85, 79, 18]
        ]
      },
      {
        name: 'Salt',
        hsn: '2501',
        gst: 0,
        reorderLevel: 25,
        items: [
          ['Iodised Salt 1 kg', 19, 28, 26, 142, { box: 24 }],
          ['Rock Salt 500 g', 34, 52, 48, 36]
        ]
      }
    ]
  }
]
