/** A customer's basket, paid in one way. The cashier compares the cart with the basket, and mends it. */
import type { CustomerDocument } from '../../../store-server/documents'
import { SALE_ON_CREDIT } from '../../../store-server/sales/openSale/openSale'
import { goodsToScan } from '../../harness/scannedGoods'
import { differs, ofType, type Books, type Hands, type Job, type KindOfWrite } from '../kindOfWrite'
import { oneOf } from '../plan'
import { isCharged, priceList } from '../priceList'
import { figureAfter, fillCart, someOf, type Basket } from './basket'
import { goodsKey, newSales, saleBreaches, saleMovements } from './saleBooks'

const WAYS = ['Cash', 'Debit Card', SALE_ON_CREDIT]

/**
 * Made by prepare and shared by the steps and the harm check, so that what the cashier saw on the
 * receipts can be held against the books.
 */
interface Customer {
  basket: Basket
  total: number
  /** Absent: Quick Pay. */
  way?: string
  /**
   * Finds the customer when the sale goes on credit.
   */
  phone: string
  /** The invoice numbers of the receipts that were shown. */
  receipts: string[]
  /** A receipt had no number, or lacked goods of the basket. */
  sawWrongReceipt?: boolean
}

export const sale: KindOfWrite = {
  name: 'sale',
  tile: 'Sales',
  calls: {
    scan: /sales\/additemRestApi/,
    payment: /sales\/add_paymentRestApi/,
    completion: /(quick|complete)SaleRestApi/
  },
  screens: {
    goods: '.item-search [placeholder="Search Item"]',
    customers: '[placeholder="Search Customer"]',
    payments: '.payment-head',
    checkout: '.sale-frame'
  },
  storedText: /The sale .*(is|may be) stored/,
  breaches: saleBreaches,
  movements: saleMovements,

  prepare(documents, random) {
    const goods = goodsToScan(documents)
    const prices = priceList(documents)
    const debtors = ofType<CustomerDocument>(documents, 'customer').filter(
      ({ allow_credit }) => allow_credit === 'Allow'
    )
    // Done once, before the first job, so that ordinary baskets on credit stay below the limit.
    for (const debtor of debtors) debtor.credit_limit = 10_000_000
    return fault => {
      // Quick Pay has no payment step, so a fault meant for that step needs a sale without it. For
      // a fault at completion half of the sales are quick, otherwise 85 in 100.
      const isQuick = fault?.step !== 'payment' && random() < (fault?.step === 'completion' ? 0.5 : 0.85)
      const basket = someOf(goods, random)
      return saleJob({
        basket,
        total: prices.paidFor(basket),
        way: isQuick ? undefined : oneOf(WAYS, random),
        phone: String(oneOf(debtors, random).phone_number),
        receipts: []
      })
    }
  }
}

function saleJob(customer: Customer): Job {
  const { basket, receipts, total } = customer
  const key = goodsKey(basket.map(({ id }) => id))
  // Goods alone make the key, not quantities, so a sale of the right goods in the wrong number is
  // still found here and shows up as wrongGoods.
  const salesOf = (books: Books) => newSales(books).filter(booked => booked.key === key)
  return {
    key,
    earlyScan: basket[0].code,
    steps: hands => cashierSteps(hands, customer),
    isStored: books => salesOf(books).length > 0,
    harm(books) {
      const own = salesOf(books)
      const isBooked = (receipt: string) => own.some(({ head }) => head.num === receipt)
      // A bill of 100 paid with 200 is paidTwice, while wrongAmount looks at the booked total
      // only. The wrong receipt is read from the customer at this moment, because the steps set it
      // after the job was made.
      return {
        doubled: own.length > 1,
        paidTwice: own.some(({ paid, head }) => differs(paid, Number(head.total))),
        wrongAmount: own.some(({ head }) => !isCharged(head.total, total)),
        wrongGoods: own.some(booked => basket.some(({ id, quantity }) => differs(booked.quantityOf(id), quantity))),
        wrongReceipt: Boolean(customer.sawWrongReceipt) || !receipts.every(isBooked)
      }
    }
  }
}

function cashierSteps(hands: Hands, customer: Customer): ReturnType<Job['steps']> {
  const { page, press } = hands
  const { basket, way } = customer

  return {
    async goods(sight) {
      if (hands.isStuck()) return hands.startAnew(sight)
      if (!(await fillCart(hands, basket, sight))) return
      // A quick sale falls back to Make Payments when the button is not offered.
      await (way || !sight.buttons.includes('Quick Pay') ? press('Make Payments') : hands.pressToAsk('Quick Pay'))
    },
    async customers() {
      await page.getByPlaceholder('Search Customer').fill(customer.phone)
      // Waits until the phone has narrowed the list to one customer, so that the press cannot add
      // another.
      await page.waitForFunction("document.querySelectorAll('.q-item .bg-primary.q-btn').length === 1")
      await press('Add to Sale')
      await page.waitForFunction("!location.hash.includes('customers') || document.querySelector('.popup-window')")
    },
    async payments(sight) {
      const { buttons, cart, text } = sight
      // A quick sale that has ended up on this screen is paid in cash.
      const type = way ?? 'Cash'
      if (hands.isStuck() || !Object.keys(cart).length) return hands.startAnew(sight)
      // Comes before Next: with 200 paid on a bill of 100, going on would book too much, so one
      // payment is cancelled first.
      if (figureAfter('Payments Total', text) > figureAfter('Bill Total', text)) return press(`Cancel ${type}`)
      if (buttons.includes('Next')) return press('Next')
      // The way is pressed until its star shows and, on credit, until a customer stands on the
      // bill.
      if (!buttons.includes(`${type}*`) || (type === SALE_ON_CREDIT && !text.includes('Customer :'))) return press(type)
      await hands.pressToWrite('Pay', 'payment')
    },
    async checkout(sight) {
      if (hands.isStuck() || !sight.buttons.includes('Check Out')) return hands.startAnew(sight)
      await hands.pressToAsk('Check Out')
    },
    async receipt({ text }) {
      const number = /No\.: (\d+)/.exec(text)?.[1]
      if (number) customer.receipts.push(number)
      // Once set it stays set, so a good receipt later does not hide a bad one.
      customer.sawWrongReceipt ||= !number || basket.some(({ name }) => !text.includes(name))
      hands.finish()
      await press('Close')
    }
  }
}
