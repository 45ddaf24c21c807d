/** A customer pays off a bill, or a third of it. */
import { amountOf } from '../../../src/credit/paymentRows'
import { FORMS } from '../../../src/transactions/documents/transactionForms'
import { transactionOf, type TransactionDocument } from '../../../store-server/settlements/storedBill'
import { differs, ofType, type Books, type Hands, type Job, type KindOfWrite } from '../kindOfWrite'
import { earlierBills, type EarlierBill } from './earlierBill'

/** The payments that have come to the morning's bills, and by how much less is pending of each. */
function paidBills({ after, before }: Books) {
  const earlier = new Map(ofType<TransactionDocument>(before, 'sale').map(sale => [sale._id, sale]))
  return ofType<TransactionDocument>(after, 'sale').flatMap(sale => {
    const old = earlier.get(sale._id)
    if (!old || old._rev === sale._rev) return []
    const [was, is] = [old, sale].map(document => transactionOf(document, FORMS.sale))
    return {
      key: String(sale.sale_id),
      customer: `customer_${is.header.customer_id}`,
      payments: is.payments.slice(was.payments.length),
      settled: Number(was.header.pending_amount) - Number(is.header.pending_amount)
    }
  })
}

export const creditPayment: KindOfWrite = {
  name: 'credit',
  tile: 'Payments',
  calls: { completion: /sales\/makeCustomerCreditPayment/ },
  screens: { customers: '[placeholder="Search Customer"]', credits: '.credit-entries', dues: '.payment-foot' },
  storedText: /The payment .*(is|was|may be) stored/,

  breaches: (books, jobs) => ({
    strayPayments: paidBills(books).filter(({ key, payments }) => payments.length && !jobs.some(job => job.key === key))
      .length,
    pending: paidBills(books).filter(({ payments, settled }) => differs(amountOf(payments), settled)).length
  }),
  movements: books => paidBills(books).map(({ customer, payments }) => ({ of: customer, by: -amountOf(payments) })),

  prepare(documents, random) {
    const addBill = earlierBills(documents, random)
    return () => {
      const bill = addBill(true)
      return paymentJob(bill, random() < 0.3 ? bill.total : Math.ceil(bill.total / 3))
    }
  }
}

function paymentJob(bill: EarlierBill, amount: number): Job {
  const key = String(bill.number)
  const own = (books: Books) => paidBills(books).find(paid => paid.key === key)?.payments ?? []
  return {
    key,
    steps: hands => cashierSteps(hands, bill.phone, amount),
    isStored: books => own(books).length > 0,
    harm: books => ({
      doubled: own(books).length > 1,
      wrongAmount: own(books).some(({ payment_amount }) => differs(payment_amount, amount))
    })
  }
}

function cashierSteps(hands: Hands, phone: string, amount: number): ReturnType<Job['steps']> {
  const { page, press } = hands
  let isPicked = false

  return {
    credits: () => page.getByText('Receive Customer Credits').click(),
    async customers() {
      await page.getByPlaceholder('Search Customer').fill(phone)
      await page.waitForFunction("document.querySelectorAll('.q-item .bg-primary.q-btn').length === 1")
      await press('Add to Payment')
      isPicked = true
    },
    async dues(sight) {
      const has = (button: string) => sight.buttons.includes(button)
      // The payment of the customer before may still stand there.
      if (!isPicked || hands.isStuck()) return hands.startAnew(sight)
      for (const button of ['Proceed for payment', 'Make Payments', 'Pay']) if (has(button)) return press(button)
      if (has('Check Out')) return hands.pressToWrite('Check Out', 'completion')
      await (has('Cash*')
        ? page.getByLabel('Amount Tendered:').fill(String(amount))
        : page.getByLabel('Comment').fill('Thanks'))
    },
    receipt: hands.closeReceipt
  }
}
