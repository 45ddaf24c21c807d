/** A customer brings back all of a bill, or one piece of it, for cash or against the debt. */
import { FORMS } from '../../../src/transactions/documents/transactionForms'
import { amountOf } from '../../../src/credit/paymentRows'
import { SALE_ON_CREDIT } from '../../../store-server/sales/openSale/openSale'
import { transactionOf, type TransactionDocument } from '../../../store-server/settlements/storedBill'
import { differs, newOfType, type Books, type Hands, type Job, type KindOfWrite } from '../kindOfWrite'
import { earlierBills, type EarlierBill } from './earlierBill'

/**
 * Gives the day's returns with header, lines and payments taken apart, for the breaches, the
 * movements and each job's own check.
 */
const newReturns = (books: Books) =>
  newOfType<TransactionDocument>(books, 'saleReturn').map(document => transactionOf(document, FORMS.saleReturn))

export const saleReturn: KindOfWrite = {
  name: 'return',
  tile: 'Sale Returns',
  calls: { completion: /sales\/completeReturn/ },
  screens: { saleReturn: '.return-amount' },
  storedText: /The return .*(is|was|may be) stored/,

  // The parentId names the bill that was returned, and as a job's key is its bill's number as
  // text, the two can be compared directly.
  breaches: (books, jobs) => ({
    strayReturns: newReturns(books).filter(({ header }) => !jobs.some(({ key }) => key === header.parentId)).length
  }),
  // The reverse of a sale: what is set against the debt lowers the balance, and the goods go back
  // into stock. Cash that is handed out leaves the balance alone.
  movements: books =>
    newReturns(books).flatMap(({ header, lines, payments }) => [
      {
        of: `customer_${header.customer_id}`,
        by: -amountOf(payments.filter(({ payment_type }) => payment_type === SALE_ON_CREDIT))
      },
      ...lines.map(line => ({ of: `inventory_${line.item_id}`, by: Number(line.quantity_purchased) }))
    ]),

  prepare(documents, random) {
    const addBill = earlierBills(documents, random)
    return () => {
      const bill = addBill(random() < 0.5)
      // Of a bill with 4 pieces, three in ten bring back all 4, the others 1. The line has at
      // least 2, so one piece is never the whole bill.
      return returnJob(bill, random() < 0.3 ? bill.quantity : 1)
    }
  }
}

function returnJob(bill: EarlierBill, quantity: number): Job {
  const key = String(bill.number)
  const own = (books: Books) => newReturns(books).filter(({ header }) => header.parentId === key)
  return {
    key,
    steps: hands => cashierSteps(hands, key, quantity),
    isStored: books => own(books).length > 0,
    // The first line is enough for wrongGoods, because the earlier bill was made with a single
    // line.
    harm: books => ({
      doubled: own(books).length > 1,
      paidTwice: own(books).some(({ header, payments }) => differs(amountOf(payments), Number(header.total))),
      wrongGoods: own(books).some(({ lines }) => differs(Number(lines[0].quantity_purchased), quantity))
    })
  }
}

function cashierSteps(hands: Hands, invoice: string, quantity: number): ReturnType<Job['steps']> {
  const { page, press } = hands
  // A locator looks for its field only when it is used, so it can be made before the screen is
  // there.
  const number = page.getByPlaceholder('Enter Sale ID')

  return {
    async saleReturn(sight) {
      const { buttons, cart } = sight
      // An empty cart gives chosen as 0, which the checks below read as nothing picked.
      const [[name, chosen] = ['', 0]] = Object.entries(cart)
      const has = (button: string) => buttons.includes(button)
      if (hands.isStuck()) return hands.startAnew(sight)

      if (await number.isVisible()) {
        // The return of the customer before may still stand there.
        if ((await number.inputValue()) !== invoice || !has('Add to return')) {
          // Goods still in the cart are taken out before the invoice is typed, one press a call,
          // so that they do not mix with this bill's.
          if (chosen) return press(`Delete ${name}`)
          await number.fill(invoice)
          return number.press('Enter')
        }
        if (!chosen) return press('Add to return')
        // Going from 4 pieces to 1 takes three calls, each pressing once and then looking at the
        // cart afresh.
        return press(chosen > quantity ? `One ${name} less` : 'Return cart with 1 lines')
      }
      // Reached once the invoice field is gone. At most one button is pressed a call, and the
      // comment is filled in only when none of them is there.
      for (const button of ['Make Payment', 'Next', 'Pay']) if (has(button)) return press(button)
      if (has('Check Out')) return hands.pressToWrite('Check Out', 'completion')
      await page.getByLabel('comment').fill('Torn')
    },
    receipt: hands.closeReceipt
  }
}
