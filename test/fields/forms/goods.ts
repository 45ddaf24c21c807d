/*
 * Leads to the forms for purchases, items, stock, recipes and production plans. Most steps come
 * ready-made from the shared ones, and an open of its own is written where something must be
 * chosen or typed before the fields to try are there. Units with serial numbers go through two
 * windows, so their go button closes the inner one and finish presses the button that sends.
 */
import type { FieldDevice } from '../device'
import type { Form } from '../form'
import { cartWithGoods, GOODS, itemDetails, openLine, ownName, PHONES, screenOf, takeGoods, typeUnit } from './steps'

/**
 * Some screens open ready for editing and offer no such button. The space in the pattern asks for
 * a name after the word, so a bare Edit is not pressed.
 */
async function edit(device: FieldDevice): Promise<void> {
  if (await device.has(/^Edit /)) await device.tap(/^Edit /)
}

/**
 * The details may be open already, and then there is no button to press.
 */
async function planDetails(device: FieldDevice): Promise<void> {
  await screenOf('app.productionPlanning', 'Status : create')(device)
  if (await device.has('Show Details')) await device.tap('Show Details')
}

export const goodsForms: Record<string, Form> = {
  'purchase: line': {
    async open(device) {
      await cartWithGoods('app.receivings')(device)
      // The fields of a line are there once the line is opened in the cart.
      await openLine(device)
    }
  },
  'purchase: payment': { open: cartWithGoods('app.receivings', 'Make Payments'), go: [/^Pay /] },
  'purchase: several units': { open: takeGoods('app.receivings', 'LED Bulb 9 W') },
  'purchase: variants': {
    async open(device) {
      await takeGoods('app.receivings', 'Steel Water Bottle')(device)
      // The variant is picked first, so that its fields are there when they are collected.
      await device.choose('Colour', 'Red')
    }
  },
  'purchase: serial numbers': {
    open: takeGoods('app.receivings', PHONES),
    go: ['Add'],
    // Add puts the unit on the list, and Submit sends the list.
    finish: device => device.tap('Submit')
  },
  'purchase: one more unit': {
    async open(device) {
      await takeGoods('app.receivings', PHONES)(device)
      // With one unit added beforehand, the form is tried in its second round and goes on with
      // Submit directly.
      await typeUnit(device)
      await device.tap('Add')
    },
    go: ['Submit']
  },

  'item: new': {
    async open(device) {
      await screenOf('app.items', 'New Item')(device)
      await device.type('Item Name', ownName())
      await device.choose('Category', /./)
      // Any category with a name will do. The prices keep an order that makes sense: 31 for the
      // purchase, 33 for the sale, 37 as MRP.
      await device.type('Purchase Price', '31')
      await device.type('MRP', '37')
      await device.type('Selling Price', '33')
    },
    // Refused as long as both units are the same.
    except: /Conversion/
  },
  // By its old name the next form would not find it.
  'item: edit': { open: itemDetails(GOODS, 'Edit'), except: /^Item Name/ },
  'item: edit units': { open: itemDetails('LED Bulb 9 W', 'Edit'), except: /^Item Name/ },
  'item: stock': { open: itemDetails(GOODS, 'Update') },
  'item: one more unit': {
    async open(device) {
      await itemDetails(PHONES, 'Update', 'New Quantity', 'One unit at a time')(device)
      // One unit is on the list before the typing starts. In the pattern below, the anchor holds
      // for the first half alone, so "unit 1" is passed over wherever it stands in a label.
      await typeUnit(device)
      await device.tap('Add')
    },
    except: /^Number of units|unit \d/,
    go: ['Finish'],
    finish: device => device.tap('Save')
  },
  'item: rows of units': {
    async open(device) {
      await itemDetails(PHONES, 'Update', 'New Quantity')(device)
      // The number must stand before the rows are made from it. It is left out of the typing
      // afterwards, as it has done its work.
      await device.type('Number of units', '1')
      await device.tap('Make rows')
    },
    except: /^Number of units/,
    go: ['Finish'],
    finish: device => device.tap('Save')
  },
  'stock: update': {
    async open(device) {
      await takeGoods('app.updateStock')(device)
      // This question does not come up each time, so it is answered only if it is there.
      if (await device.has('Continue')) await device.tap('Continue')
      await edit(device)
      await device.choose('Stock Type', 'Wastage')
    },
    go: ['Submit']
  },
  // The others filter the list.
  labels: { open: screenOf('app.itemLabels'), except: /^(?!Copies)/, most: 8 },
  'order list': {
    async open(device) {
      await screenOf('app.ItemstoBordered', 'More actions', /Supplier/)(device)
      await device.type('Search Supplier', 'Kaveri Wholesale')
      await device.keys('Enter')
      // The list has to be there before fields are counted. The limit of 2 goes by place among all
      // fields, so a search field in front uses one up although it is not typed into.
      await device.rest()
    },
    most: 2,
    go: ['send email']
  },

  'recipe: change': {
    async open(device) {
      await screenOf('app.bom', 'Idli Batter')(device)
      await edit(device)
    }
  },
  'production plan: change': {
    async open(device) {
      await planDetails(device)
      await edit(device)
    },
    go: ['Go to Details'],
    // Go to Details only turns the page of the plan, and Submit sends it.
    finish: device => device.tap('Submit')
  },
  'production plan: details': {
    async open(device) {
      // The same plan one page further on, where the main button is enough.
      await planDetails(device)
      await device.tap('Go to Details')
    }
  }
}
