/** A delivery, paid in one way or taken on the supplier's credit. The buyer compares the cart with the delivery note. */
import type { ItemDocument, PersonDocument } from '../../../store-server/documents'
import { creditOf, PURCHASE_ON_CREDIT } from '../../../store-server/purchases/openPurchase/openPurchase'
import type { PurchaseDocument } from '../../../store-server/purchases/storedPurchase/purchaseDocument'
import type { Payment } from '../../../store-server/sales/openSale/openSale'
import { PURCHASE_HEADER, PURCHASE_LINE, splitFields } from '../../../store-server/sales/storedSale/transactionFields'
import { goodsToScan } from '../../harness/scannedGoods'
import {
  differs,
  newOfType,
  ofType,
  sumOf,
  type Books,
  type Hands,
  type Job,
  type KindOfWrite,
  type StoredDocument
} from '../kindOfWrite'
import { oneOf } from '../plan'
import { isCharged, priceList } from '../priceList'
import { figureAfter, fillCart, someOf, type Basket } from './basket'
import { goodsKey } from './saleBooks'

/**
 * The names serve both as button texts and, with a star behind, as the mark of the way that is
 * chosen.
 */
const WAYS = ['Cash', 'Debit Card', PURCHASE_ON_CREDIT]

/**
 * One object for the whole job: buyerSteps adds to the receipts, and the harm check of purchaseJob
 * reads the same array afterwards.
 */
interface Delivery {
  basket: Basket
  total: number
  way: string
  company: string
  /** The texts of the receipts that were shown. */
  receipts: string[]
}

/**
 * Header and lines are stored as joined fields and come apart as text, so ids and quantities are
 * turned into numbers before they are compared.
 */
const newPurchases = (books: Books) =>
  newOfType<PurchaseDocument>(books, 'receiving').map(({ payments, receiving_items, receivings_info }) => {
    const lines = receiving_items.map(line => splitFields(PURCHASE_LINE, line))
    return {
      head: splitFields(PURCHASE_HEADER, receivings_info),
      lines: lines.map(line => ({ id: Number(line.item_id), quantity: Number(line.quantity_purchased) })),
      key: goodsKey(lines.map(({ item_id }) => item_id)),
      payments: JSON.parse(payments) as Payment[]
    }
  })

export const purchase: KindOfWrite = {
  name: 'purchase',
  tile: 'Purchases',
  calls: {
    scan: /receivings\/additem/,
    payment: /receivings\/add_paymentRestApi/,
    completion: /completeReceiveRestApi/
  },
  screens: {
    purchaseGoods: '.item-search [placeholder="Search By All"]',
    purchasePayments: '.purchase-payments',
    suppliers: '[placeholder="Search Supplier"]'
  },
  storedText: /The purchase .*(is|may be) stored/,

  // A purchase belongs to a job by its set of goods alone; one with goods missing or added has
  // another key and counts as stray.
  breaches: (books, jobs) => ({
    strayPurchases: newPurchases(books).filter(({ key }) => !jobs.some(job => job.key === key)).length
  }),
  // What is taken on credit raises the supplier's balance, and each line raises the stock of its
  // item. A purchase paid in cash moves the balance by nothing.
  movements: books =>
    newPurchases(books).flatMap(({ head, lines, payments }) => [
      { of: `supplier_${head.supplier_id}`, by: creditOf(payments) },
      ...lines.map(({ id, quantity }) => ({ of: `inventory_${id}`, by: quantity }))
    ]),

  prepare(documents, random) {
    const goods = goodsToScan(documents.filter(isBoughtByOneScan))
    const prices = priceList(documents)
    const creditors = ofType<PersonDocument>(documents, 'supplier').filter(
      ({ allow_credit }) => allow_credit === 'Allow'
    )
    // Set before any job is made, high enough that an ordinary delivery on credit does not run
    // into the supplier's limit.
    for (const creditor of creditors) creditor.credit_limit = 10_000_000
    return () => {
      const basket = someOf(goods, random)
      return purchaseJob({
        basket,
        total: prices.owedFor(basket),
        way: oneOf(WAYS, random),
        company: String(oneOf(creditors, random).company_name),
        receipts: []
      })
    }
  }
}

function isBoughtByOneScan(document: StoredDocument): boolean {
  // A document without info passes too, since both unit ids are then undefined and equal; the
  // filter holds back only items that ask for more than a scan or are bought in another unit than
  // their base unit.
  const { info } = document as Partial<ItemDocument>
  const asksMore = info?.multipleUnits || info?.hasVariants || info?.hasBatchNumber || info?.ItemType === 'Prepared'
  return !asksMore && info?.defaultPurchaseUnitId === info?.baseUnitId
}

function purchaseJob(delivery: Delivery): Job {
  const { basket, receipts, total } = delivery
  const key = goodsKey(basket.map(({ id }) => id))
  // Equal keys mean the same set of goods, so the checks below need to compare only quantities,
  // amounts and receipts.
  const purchasesOf = (books: Books) => newPurchases(books).filter(booked => booked.key === key)
  return {
    key,
    earlyScan: basket[0].code,
    steps: hands => buyerSteps(hands, delivery),
    isStored: books => purchasesOf(books).length > 0,
    harm(books) {
      const own = purchasesOf(books)
      // A receipt must name all goods of the basket and carry the id of a purchase that is in the
      // books under this key.
      const isRight = (receipt: string) =>
        basket.every(({ name }) => receipt.includes(name)) &&
        own.some(({ head }) => figureAfter('Transaction Id:', receipt) === Number(head.receiving_id))
      // Payments are held against the purchase's own total, and that total against the expected
      // one: a delivery of 500 booked at 500 but paid with 1000 is paidTwice, not wrongAmount. If
      // no receipt was shown, wrongReceipt stays false.
      return {
        doubled: own.length > 1,
        paidTwice: own.some(({ head, payments }) =>
          differs(sumOf(payments.map(({ payment_amount }) => payment_amount)), Number(head.total))
        ),
        wrongAmount: own.some(({ head }) => !isCharged(head.total, total)),
        wrongGoods: own.some(({ lines }) =>
          basket.some(({ id, quantity }) =>
            differs(sumOf(lines.filter(line => line.id === id).map(line => line.quantity)), quantity)
          )
        ),
        wrongReceipt: !receipts.every(isRight)
      }
    }
  }
}

function buyerSteps(hands: Hands, { basket, company, receipts, way }: Delivery): ReturnType<Job['steps']> {
  const { page, press } = hands

  return {
    async purchaseGoods(sight) {
      if (hands.isStuck()) return hands.startAnew(sight)
      // As long as fillCart does not report the cart as done, the step ends here and payment has
      // to wait.
      if (await fillCart(hands, basket, sight)) await press('Make Payments')
    },
    async suppliers() {
      await page.getByPlaceholder('Search Supplier').fill(company)
      await page.keyboard.press('Enter')
      // Goes on when the suppliers screen is left or a window has come up, whichever is first.
      await page.waitForFunction("!location.hash.includes('suppliers') || document.querySelector('.popup-window')")
    },
    async purchasePayments(sight) {
      const { buttons, cart, text } = sight
      const due = figureAfter('Amount Due:', text)
      const named = (start: string) => buttons.find(button => button.startsWith(start))
      // With an empty cart there is nothing to pay for, so the buyer begins again.
      if (hands.isStuck() || !Object.keys(cart).length) return hands.startAnew(sight)
      // Below zero means more was paid than is due, so a payment is cancelled before Finish can be
      // pressed.
      if (due < 0) return press(named('Cancel ')!)
      if (buttons.includes('Finish')) return hands.pressToAsk('Finish')
      // Presses the way until its star shows. On credit the press is repeated as long as a
      // supplier can still be added.
      if (!buttons.includes(`${way}*`) || (way === PURCHASE_ON_CREDIT && named('Add Supplier'))) return press(way)
      const pay = named('Pay ')
      // The amount is filled in while there is no Pay button; once there is one, a later call
      // presses it.
      await (pay ? hands.pressToWrite(pay, 'payment') : page.getByLabel('Amount Tendered:').fill(String(due)))
    },
    async receipt({ text }) {
      receipts.push(text)
      hands.finish()
      await press('Close')
    }
  }
}
