/*
 * Lists the demonstration shop's care products, household needs, appliances, phones, clothing and
 * bottles as plain data. The type-only import lets the compiler check each line against `Row` and
 * leaves nothing behind at run time. What a shelf states (`hsn`, `gst`, `reorderLevel`,
 * `isTaxOnTop`) holds for all its items, so goods taxed differently need a shelf of their own; the
 * object at the end of a line adds what is special to one item. No shelf here sets `keepsDays` or
 * `unit`, so these goods do not expire and are counted in "Nos". `catalogue` spreads this array
 * between the packaged food and the kitchen.
 */
import type { Category } from './shelf'

/**
 * The four numbers are purchase price, MRP, selling price and stock; the compiler cannot notice
 * two of them swapped. With `isTaxOnTop` the MRP must leave room for the tax: the Mixer Grinder at
 * 2199 plus 18% comes to 2594.82, under its 2795. Elsewhere the tax is inside, about 6.56 of the
 * Sandal soap's 43. Stock counts for each combination of `variants`: four sizes by two colours at
 * 6 make 48 T-shirts, and two colours at 2 make 4 Camera Phones with 8 IMEI numbers. Loose flowers
 * have zero prices because `isPricedAtSale` leaves the price to the sale.
 */
export const homeAndCare: Category[] = [
  {
    name: 'Personal Care',
    description: 'Soap, hair, teeth and baby care',
    shelves: [
      {
        name: 'Bath & Skin',
        hsn: '3401',
        gst: 18,
        reorderLevel: 18,
        items: [
          ['Bath Soap Sandal 100 g', 32, 45, 43, 138, { box: 36 }],
          ['Bath Soap Neem 100 g', 28, 40, 38, 116],
          ['Baby Soap 75 g', 42, 62, 59, 36],
          ['Hand Wash Refill 750 ml', 76, 119, 105, 44],
          ['Body Lotion 200 ml', 138, 220, 199, 17],
          ['Talcum Powder 200 g', 92, 140, 129, 29],
          ['Petroleum Jelly 40 g', 34, 52, 49, 10]
        ]
      },
      {
        name: 'Hair Care',
        hsn: '3305',
        gst: 18,
        reorderLevel: 12,
        items: [
          ['Shampoo Sachet 6 ml', 1.55, 2, 2, 940, { box: 160 }],
          ['Shampoo Anti-Dandruff 180 ml', 128, 195, 179, 31],
          ['Coconut Hair Oil 250 ml', 92, 135, 125, 57],
          ['Amla Hair Oil 200 ml', 78, 118, 108, 34],
          ['Hair Comb', 14, 30, 25, 42],
          ['Hair Colour Black 40 g', 48, 75, 70, 25]
        ]
      },
      {
        name: 'Teeth & Shaving',
        hsn: '3306',
        gst: 18,
        reorderLevel: 12,
        items: [
          ['Toothpaste Mint 150 g', 68, 99, 92, 78],
          ['Toothpaste Clove 100 g', 42, 62, 58, 64],
          [
            'Toothbrush',
            16,
            30,
            28,
            0,
            { variants: { Colour: ['Red', 'Blue', 'Green'], Bristles: ['Soft', 'Medium'] } }
          ],
          ['Shaving Cream 70 g', 52, 80, 75, 23],
          ['Razor Twin Blade', 22, 35, 33, 46],
          ['Mouthwash 250 ml', 82, 130, 118, 14]
        ]
      },
      {
        name: 'Hygiene',
        hsn: '9619',
        gst: 0,
        reorderLevel: 12,
        items: [
          ['Sanitary Pads Regular, pack of 8', 28, 42, 40, 62],
          ['Sanitary Pads XL, pack of 6', 38, 55, 52, 48]
        ]
      }
    ]
  },
  {
    name: 'Household',
    description: 'Washing, cleaning and kitchen needs',
    shelves: [
      {
        name: 'Laundry',
        hsn: '3402',
        gst: 18,
        reorderLevel: 15,
        items: [
          ['Washing Powder 1 kg', 62, 90, 84, 96, { box: 12 }],
          ['Washing Powder 4 kg', 238, 345, 315, 22],
          ['Detergent Bar 250 g', 17, 25, 24, 148],
          ['Liquid Detergent 1 L', 142, 215, 195, 27],
          ['Fabric Softener 800 ml', 132, 210, 189, 8]
        ]
      },
      {
        name: 'Cleaning',
        hsn: '3402',
        gst: 18,
        reorderLevel: 15,
        items: [
          ['Dishwash Bar 300 g', 21, 30, 29, 132],
          ['Dishwash Liquid 500 ml', 72, 110, 99, 58],
          ['Floor Cleaner Citrus 1 L', 118, 185, 168, 41],
          ['Toilet Cleaner 500 ml', 66, 99, 92, 53],
          ['Glass Cleaner 500 ml', 62, 98, 89, 24],
          ['Scrub Pad, pack of 3', 24, 40, 36, 67]
        ]
      },
      {
        name: 'Brooms & Mops',
        hsn: '9603',
        gst: 5,
        reorderLevel: 6,
        items: [
          ['Broom Soft', 78, 130, 119, 26],
          ['Broom Coconut', 34, 60, 55, 31],
          ['Floor Mop with Handle', 132, 240, 215, 5]
        ]
      },
      {
        name: 'Paper & Kitchen',
        hsn: '4818',
        gst: 18,
        reorderLevel: 12,
        items: [
          ['Tissue Roll, pack of 4', 92, 150, 135, 38],
          ['Kitchen Towel, pack of 2', 78, 125, 112, 27],
          ['Aluminium Foil 9 m', 58, 95, 86, 33],
          ['Garbage Bags Medium, 30 pcs', 52, 85, 78, 49],
          ['Match Box, pack of 10', 13, 20, 20, 104]
        ]
      },
      {
        name: 'Pooja Needs',
        hsn: '3307',
        gst: 5,
        reorderLevel: 12,
        items: [
          ['Incense Sticks Jasmine, 100 g', 38, 60, 55, 72],
          ['Camphor 50 g', 62, 95, 88, 28],
          ['Flowers, loose', 0, 0, 0, 60, { isPricedAtSale: true }]
        ]
      }
    ]
  },
  {
    name: 'Home & Electronics',
    description: 'Small appliances, phones, bottles and clothing',
    shelves: [
      {
        name: 'Appliances',
        hsn: '8509',
        gst: 18,
        isTaxOnTop: true,
        reorderLevel: 2,
        items: [
          [
            'Mixer Grinder 550 W',
            1640,
            2795,
            2199,
            4,
            { serials: { prefix: 'MG55', imeiCount: 0 }, warrantyMonths: 24 }
          ],
          [
            'Electric Kettle 1.5 L',
            520,
            995,
            749,
            6,
            { serials: { prefix: 'EK15', imeiCount: 0 }, warrantyMonths: 12 }
          ],
          ['Dry Iron 1000 W', 430, 850, 629, 3, { serials: { prefix: 'DI10', imeiCount: 0 }, warrantyMonths: 24 }],
          ['LED Bulb 9 W', 52, 110, 89, 74, { box: 10, warrantyMonths: 12 }],
          ['Extension Board 4 sockets', 178, 349, 269, 9],
          ['Torch LED', 84, 180, 139, 13],
          ['AA Batteries, pack of 4', 46, 80, 64, 38]
        ]
      },
      {
        name: 'Phones',
        hsn: '8517',
        gst: 18,
        isTaxOnTop: true,
        reorderLevel: 2,
        items: [
          [
            'Keypad Phone Dual SIM',
            980,
            1599,
            1249,
            5,
            { serials: { prefix: 'KP2S', imeiCount: 2 }, warrantyMonths: 12 }
          ],
          [
            'Smartphone 6.5 inch 64 GB',
            6150,
            8999,
            7399,
            3,
            { serials: { prefix: 'SP64', imeiCount: 2 }, warrantyMonths: 12 }
          ],
          [
            'GPS Tracker for Two-Wheelers',
            1120,
            1999,
            1499,
            2,
            { serials: { prefix: '', imeiCount: 1 }, warrantyMonths: 6 }
          ],
          ['USB Charger 18 W', 168, 399, 289, 21],
          ['Earphones Wired', 92, 249, 179, 16]
        ]
      },
      {
        name: 'Clothing',
        hsn: '6109',
        gst: 'slab',
        isTaxOnTop: true,
        reorderLevel: 4,
        items: [
          [
            'Cotton T-Shirt',
            168,
            399,
            299,
            6,
            { variants: { Size: ['S', 'M', 'L', 'XL'], Colour: ['White', 'Blue'] } }
          ],
          ['Rain Jacket', 780, 1799, 1290, 2, { variants: { Size: ['M', 'L', 'XL'] } }],
          ['Rubber Slippers', 74, 179, 139, 8, { variants: { Size: ['S', 'M', 'L'], Colour: ['Black', 'Blue'] } }]
        ]
      },
      {
        name: 'Bottles & Boxes',
        hsn: '7323',
        gst: 12,
        reorderLevel: 6,
        items: [
          ['Steel Water Bottle 1 L', 212, 399, 329, 5, { variants: { Colour: ['Black', 'Blue', 'Red'] } }],
          ['Lunch Box Steel, 3 tier', 268, 499, 419, 12],
          ['Storage Jar 1 L', 38, 79, 69, 44],
          ['Pressure Cooker 3 L', 780, 1350, 1199, 4, { warrantyMonths: 60 }]
        ]
      },
      {
        name: 'Camera Phones',
        hsn: '8517',
        gst: 18,
        isTaxOnTop: true,
        reorderLevel: 2,
        items: [
          [
            'Camera Phone 128 GB',
            9400,
            13999,
            11299,
            2,
            { variants: { Colour: ['Black', 'Blue'] }, serials: { prefix: '', imeiCount: 2 }, warrantyMonths: 12 }
          ]
        ]
      }
    ]
  }
]
