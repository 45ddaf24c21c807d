/** A bill is paid off, or about a third of it: by a customer, or to a supplier. */
import { amountOf } from '../../../src/credit/paymentRows'
import { FORMS } from '../../../src/transactions/documents/transactionForms'
import {
  PURCHASES,
  SALES,
  transactionOf,
  type BillSide,
  type TransactionDocument
} from '../../../store-server/settlements/storedBill'
import { differs, ofType, type Books, type Hands, type Job, type KindOfWrite } from '../kindOfWrite'
import { earlierBills, type EarlierBill } from './earlierBill'

/** In each part payment: nobody would miss them in whole rupees. */
const COINS = 0.37

/**
 * Looked up by the side's person. It has to stand above the two exported payments, because they
 * run creditPayment, which reads it, while the module is still loading.
 */
const WAYS = {
  customer: {
    call: /sales\/makeCustomerCreditPayment/,
    entry: 'Receive Customer Credits',
    search: 'Search Customer',
    pick: 'Add to Payment'
  },
  supplier: {
    call: /receivings\/makeCreditPaymentForSupplier/,
    entry: 'Pay Suppliers Credits',
    search: 'Search Supplier',
    pick: 'Add Supplier'
  }
}

/** The payments that have come to the morning's bills, and by how much less is pending of each. */
function paidBills(side: BillSide, { after, before }: Books) {
  // Keyed by _id, so that each bill of the evening finds itself as it was in the morning.
  const earlier = new Map(ofType<TransactionDocument>(before, side.type).map(bill => [bill._id, bill]))
  return ofType<TransactionDocument>(after, side.type).flatMap(bill => {
    const old = earlier.get(bill._id)
    // Bills made during the day have no earlier state, and an unchanged _rev means that nobody has
    // written to the bill, so neither gives an entry.
    if (!old || old._rev === bill._rev) return []
    // New payments are taken to stand behind the old ones: with one payment before and two after,
    // the slice below keeps the second. If pending went from 300 to 200, settled is 100.
    const [was, is] = [old, bill].map(document => transactionOf(document, FORMS[side.type]))
    return {
      key: String(bill[side.id]),
      person: `${side.person}_${is.header[side.personId]}`,
      payments: is.payments.slice(was.payments.length),
      settled: Number(was.header.pending_amount) - Number(is.header.pending_amount)
    }
  })
}

export const customerPayment = creditPayment(SALES)
export const supplierPayment = creditPayment(PURCHASES)

function creditPayment(side: BillSide): KindOfWrite {
  const { call, search } = WAYS[side.person]
  return {
    name: `${side.person}Payment`,
    tile: 'Payments',
    calls: { completion: call },
    screens: { [`${side.person}s`]: `[placeholder="${search}"]`, credits: '.credit-entries', dues: '.payment-foot' },
    storedText: /The payment .*(is|was|may be) stored/,

    breaches(books, jobs) {
      // Payments and pending amount must move together: a payment of 100 that leaves pending as it
      // was gives settled 0, and the bill counts as a breach.
      const paid = paidBills(side, books)
      return {
        strayPayments: paid.filter(({ key, payments }) => payments.length && !jobs.some(job => job.key === key)).length,
        pending: paid.filter(({ payments, settled }) => differs(amountOf(payments), settled)).length
      }
    },
    // Negative, since a payment lowers what is owed on the person's balance.
    movements: books => paidBills(side, books).map(({ person, payments }) => ({ of: person, by: -amountOf(payments) })),

    prepare(documents, random) {
      const addBill = earlierBills(side, documents, random)
      return () => {
        // On credit, so that the whole total is pending and there is something to pay off.
        const bill = addBill(true)
        // Three in ten pay the bill off. Otherwise a total of 1000 gives 333 + 0.37 = 333.37.
        return paymentJob(side, bill, random() < 0.3 ? bill.total : Math.floor(bill.total / 3) + COINS)
      }
    }
  }
}

function paymentJob(side: BillSide, bill: EarlierBill, amount: number): Job {
  const key = String(bill.number)
  // Without a new revision the bill has no entry in paidBills, and the empty list then reads as
  // not stored and no harm.
  const own = (books: Books) => paidBills(side, books).find(paid => paid.key === key)?.payments ?? []
  return {
    key,
    earlyScan: key,
    steps: hands => cashierSteps(hands, side, bill.phone, amount),
    isStored: books => own(books).length > 0,
    harm: books => ({
      doubled: own(books).length > 1,
      wrongAmount: own(books).some(({ payment_amount }) => differs(payment_amount, amount))
    })
  }
}

/**
 * Each step does what the sight of its screen calls for and leaves the rest to a later call;
 * isPicked is what they share.
 */
function cashierSteps(hands: Hands, { person }: BillSide, phone: string, amount: number): ReturnType<Job['steps']> {
  const { page, press } = hands
  const { entry, pick, search } = WAYS[person]
  let isPicked = false

  return {
    credits: () => page.getByText(entry).click(),
    async [`${person}s`]() {
      await page.getByPlaceholder(search).fill(phone)
      // The list must have shrunk to the one person with this phone, or the press could pick
      // somebody else.
      await page.waitForFunction("document.querySelectorAll('.q-item .bg-primary.q-btn').length === 1")
      await press(pick)
      isPicked = true
      await page.waitForSelector('.payment-foot, .popup-window')
    },
    async dues(sight) {
      const has = (button: string) => sight.buttons.includes(button)
      // The payment of the job before may still stand there.
      if (!isPicked || hands.isStuck()) return hands.startAnew(sight)
      // In this order, at most one press a call. The fields below are filled only when none of
      // these buttons, nor Check Out, is there.
      for (const button of ['Proceed for payment', 'Make Payments', 'Pay']) if (has(button)) return press(button)
      if (has('Check Out')) return hands.pressToWrite('Check Out', 'completion')
      await (has('Cash*')
        ? page.getByLabel('Amount Tendered:').fill(String(amount))
        : page.getByLabel('Comment').fill('Thanks'))
    },
    receipt: hands.closeReceipt
  }
}
