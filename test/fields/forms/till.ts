import type { FieldDevice } from '../device'
import type { Form, Step } from '../form'
import { cartWithGoods, debt, GOODS, openLine, ownName, screenOf, showCart, takeGoods } from './steps'

/** A part of the payment page, open. */
const payment =
  (part: RegExp, field: string): Step =>
  async device => {
    await cartWithGoods('app.sales', 'Make Payments')(device)
    if (!(await device.page.getByLabel(field).isVisible())) await device.tap(part)
  }

/** No way to pay is chosen for the rest of what an earlier try has paid in part. */
async function chooseCash(device: FieldDevice): Promise<void> {
  if (await device.has(/^Cash$/)) await device.tap(/^Cash$/)
}

async function basic(device: FieldDevice): Promise<void> {
  await payment(/^Basic/, 'Amount Tendered:')(device)
  await chooseCash(device)
}

async function pay(device: FieldDevice): Promise<void> {
  await device.tap(/^Pay$/)
  if (await device.has('Next')) await device.tap('Next')
}

async function checkOutDues(device: FieldDevice): Promise<void> {
  await device.type('Comment', 'Paid')
  await device.tap('Check Out')
}

async function returned(device: FieldDevice): Promise<void> {
  await screenOf('app.salesreturns')(device)
  if (await device.has(/^Return cart \([1-9]/)) return device.tap(/^Return cart/)
  await device.scan('360')
  await device.rest()
  await device.tap('Add to return', /^Return cart/)
}

async function deliveryLine(device: FieldDevice): Promise<void> {
  await screenOf('app.homeDeliveryRetail')(device)
  await device.page.getByText('select for Delivery').first().click()
  await device.rest()
  await device.answerPopups()
  await device.type(/^Search Item/, GOODS)
  await device.rest()
  await device.page.locator('.sale-card', { hasText: GOODS }).first().click()
  await device.rest()
  await showCart(device)
  await openLine(device)
}

async function deliveredOrder(device: FieldDevice): Promise<void> {
  await screenOf('app.homeDeliveryRetail', 'More actions', 'Order for Payment')(device)
  await device.page.locator('.order-open .order-cells').last().click()
  await device.rest()
  await device.answerPopups()
  await chooseCash(device)
}

export const tillForms: Record<string, Form> = {
  'till: cart line': {
    async open(device) {
      await cartWithGoods('app.sales')(device)
      await openLine(device)
    },
    reopen: openLine,
    go: ['Quick Pay', 'Make Payments', 'More actions']
  },
  'till: price on the go': { open: takeGoods('app.sales', 'Birthday Cake to order') },
  'till: new customer': {
    async open(device) {
      await cartWithGoods('app.sales', 'More actions', 'Add Customer')(device)
      await device.type('Search Customer', ownName())
      await device.tap(/^New Customer/)
    }
  },
  'till: payment': { open: basic, go: [/^Pay$/] },
  'till: second payment': {
    async open(device) {
      await basic(device)
      await device.type('Amount Tendered:', '5')
      await device.tap(/^Pay$/, 'Debit Card')
    },
    go: [/^Pay$/]
  },
  'till: spot discount': {
    open: payment(/^Advance/, 'Spot Discount (%):'),
    go: ['Apply Discount'],
    // It is sent as a percentage.
    except: /Rs/
  },
  'till: dispatch address': {
    async open(device) {
      await basic(device)
      await device.choose('Sale Type:', /Interstate/i)
      await device.rest()
      if (!(await device.page.getByLabel('Address').isVisible())) await device.tap(/^Dispatch/)
      if (!(await device.page.getByLabel('PIN code:').inputValue())) await device.choose('state:', /Goa|Kerala|Delhi/)
    },
    go: ['save and go to payment'],
    async finish(device) {
      await pay(device)
      await device.tap('Check Out')
    }
  },
  'till: check-out': {
    async open(device) {
      await basic(device)
      await pay(device)
    },
    go: ['Check Out']
  },
  'till: cheque': {
    async open(device) {
      await basic(device)
      await device.tap('Cheque')
      await pay(device)
    },
    go: ['Check Out']
  },

  'return: line': {
    async open(device) {
      await returned(device)
      await openLine(device)
    },
    reopen: openLine,
    go: ['Make Payment']
  },
  'return: refund': {
    async open(device) {
      await returned(device)
      await device.tap('Make Payment')
    },
    go: [/^Pay$/]
  },

  'dues: customer pays': { open: debt('customer'), go: [/^Pay$/], finish: checkOutDues },
  'dues: supplier is paid': { open: debt('supplier'), go: [/^Pay$/], finish: checkOutDues },
  'dues: comment': {
    async open(device) {
      await debt('customer')(device)
      await device.type('Amount Tendered:', '3')
      await device.tap(/^Pay$/)
    },
    go: ['Check Out']
  },

  'delivery: new customer': { open: screenOf('app.homeDeliveryRetail', 'More actions', 'New Customer') },
  'delivery: line': { open: deliveryLine, reopen: openLine, go: ['Make Delivery'] },
  'delivery: payment': { open: deliveredOrder, go: [/^Pay$/] },
  'delivery: check-out': {
    async open(device) {
      await deliveredOrder(device)
      // A try that was not finished has paid it already.
      await device.tap((await device.has('Next')) ? 'Next' : /^Pay$/)
    },
    go: [/^Check Out/]
  }
}
