/*
 * Leads to the restaurant's tables, bills, take-away orders and reservations. Orders are built
 * from the same few steps: a table card is opened, a dish taken, the cart shown. Payment forms
 * start from a bill made afresh, while reservations start from one shared step.
 */
import type { FieldDevice } from '../device'
import type { Form, Step } from '../form'
import { openLine, screenOf, showCart } from './steps'

const table =
  (state: 'Free' | 'Occupied'): Step =>
  async device => {
    await screenOf('app.restaurant')(device)
    await device.page.locator('.table-card', { hasText: state }).first().click()
    await device.rest()
  }

async function takeDish(device: FieldDevice): Promise<void> {
  await device.tap('Desserts', 'Kulfi')
  // On a phone the cart is a screen of its own and must be brought up.
  await showCart(device)
}

/** The bill of an order of its own, since each try ends one. */
async function bill(device: FieldDevice): Promise<void> {
  await screenOf('app.restaurant')(device)
  const free = device.page.locator('.table-card', { hasText: 'Free' }).first()
  // Read before the click, while the card is still at hand: "Table No 7" gives 7. The card is no
  // longer free once the order is sent, so it can be found again by this number alone.
  const number = /Table No\s*(\w+)/.exec(await free.innerText())![1]
  await free.click()
  await device.tap('New Order')
  await takeDish(device)
  await device.tap('SEND TO KITCHEN', 'Ok')
  const cards = device.page.locator('.table-card')
  // The number has to match exactly, or table 1 might be taken for table 11.
  await cards
    .filter({ has: device.page.getByText(number, { exact: true }) })
    .first()
    .click()
  await device.tap('Update Order', 'More actions', 'Make Bill', 'Make Payments')
}

const reservation = screenOf('app.reservationsMain', 'New Reservation')

export const restaurantForms: Record<string, Omit<Form, 'appType'>> = {
  'table: new': { open: screenOf('app.restaurant', 'New Table') },
  'table: guests': {
    open: table('Free'),
    go: ['New Order'],
    // An order needs a dish before it can go to the kitchen, and the guests typed before are sent
    // with it.
    async finish(device) {
      await takeDish(device)
      await device.tap('SEND TO KITCHEN')
    }
  },
  'table: dish': {
    async open(device) {
      await table('Occupied')(device)
      await device.tap('Update Order')
      await takeDish(device)
      await openLine(device)
    },
    reopen: openLine,
    go: ['SEND TO KITCHEN']
  },
  'table: payment': { open: bill, go: [/^Pay$/] },
  'table: second payment': {
    async open(device) {
      await bill(device)
      // A small part is paid first, so that something is still owed and a second payment, in
      // another way, can be typed.
      await device.type('Amount Tendered:', '3')
      await device.tap(/^Pay$/, 'Debit Card')
    },
    go: [/^Pay$/]
  },
  'table: check-out': {
    async open(device) {
      await bill(device)
      // Paying all of it and going on leads to the check-out, where the fields to try are.
      await device.tap(/^All/, /^Pay$/, 'Next')
    },
    go: ['Check Out']
  },
  'take-away: line': {
    async open(device) {
      await screenOf('app.takeAway')(device)
      await takeDish(device)
      await openLine(device)
    },
    reopen: openLine,
    go: ['Quick Pay']
  },
  'reservation: new': {
    open: reservation,
    go: ['Choose Table'],
    async finish(device) {
      // The window for choosing comes after the typing, and Reserve sends both together.
      await device.page.locator('[data-picks] button').first().click()
      await device.tap('Reserve')
    }
  },
  'reservation: table is chosen': {
    async open(device) {
      await reservation(device)
      // The reservation's own fields are filled before the table is chosen, so that this form is
      // tried with a table already picked.
      await device.type('End Time', '2027-01-20T10:11')
      await device.type('Mobile Number', '9876500002')
      await device.tap('Choose Table')
      await device.page.locator('[data-picks] button').last().click()
      await device.rest()
    },
    go: ['Reserve']
  }
}
