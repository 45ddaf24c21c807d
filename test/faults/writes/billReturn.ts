/** All of a bill goes back, or one piece of it, for cash or against the debt: from a customer, or to a supplier. */
import { amountOf } from '../../../src/credit/paymentRows'
import { FORMS } from '../../../src/transactions/documents/transactionForms'
import {
  PURCHASES,
  SALES,
  transactionOf,
  type BillSide,
  type TransactionDocument
} from '../../../store-server/settlements/storedBill'
import { differs, newOfType, type Books, type Hands, type Job, type KindOfWrite } from '../kindOfWrite'
import { isCharged } from '../priceList'
import { earlierBills, type EarlierBill } from './earlierBill'

/**
 * `intoStock` is the sign of the stock change: goods from a customer come in, goods to a supplier
 * go out.
 */
const WAYS = {
  sale: { tile: 'Sale Returns', call: /sales\/completeReturn/, field: 'Enter Sale ID', intoStock: 1 },
  purchase: { tile: 'Purchase Returns', call: /receivings\/completeReturn/, field: 'Enter Purchase ID', intoStock: -1 }
}

const newReturns = ({ returnType }: BillSide, books: Books) =>
  newOfType<TransactionDocument>(books, returnType).map(document => transactionOf(document, FORMS[returnType]))

export const saleReturn = billReturn(SALES)
export const purchaseReturn = billReturn(PURCHASES)

function billReturn(side: BillSide): KindOfWrite {
  const { call, intoStock, tile } = WAYS[side.kind]
  return {
    name: `${side.kind}Return`,
    tile,
    calls: { completion: call },
    screens: { billReturn: '.return-waits' },
    storedText: /The return .*(is|was|may be) stored/,

    // Returns of bills that no job was given. A second return of a job's own bill is not stray but
    // `doubled`, below.
    breaches: (books, jobs) => ({
      strayReturns: newReturns(side, books).filter(({ header }) => !jobs.some(({ key }) => key === header.parentId))
        .length
    }),
    // Only the part paid as credit lowers the balance: of a return of 100 with 40 as credit, the
    // person's movement is -40. Two pieces back to a supplier move their inventory by -2.
    movements: books =>
      newReturns(side, books).flatMap(({ header, lines, payments }) => [
        {
          of: `${side.person}_${header[side.personId]}`,
          by: -amountOf(payments.filter(({ payment_type }) => payment_type === side.credit))
        },
        ...lines.map(line => ({ of: `inventory_${line.item_id}`, by: intoStock * Number(line.quantity_purchased) }))
      ]),

    prepare(documents, random) {
      // Made once, while the day is planned, so that all jobs of this kind draw on the same source
      // of bills.
      const addBill = earlierBills(side, documents, random)
      return () => {
        const bill = addBill(random() < 0.5)
        return returnJob(side, bill, random() < 0.3 ? bill.quantity : 1)
      }
    }
  }
}

function returnJob(side: BillSide, bill: EarlierBill, quantity: number): Job {
  // A string, because it is compared strictly with `parentId`.
  const key = String(bill.number)
  const own = (books: Books) => newReturns(side, books).filter(({ header }) => header.parentId === key)
  return {
    key,
    earlyScan: key,
    steps: hands => cashierSteps(hands, side, key, quantity),
    isStored: books => own(books).length > 0,
    // With no return stored, all of these are false; `isStored` tells of that loss. The expected
    // amount is the bill's share: for one piece of a bill of 3 for 30, it is 10.
    harm: books => ({
      doubled: own(books).length > 1,
      paidTwice: own(books).some(({ header, payments }) => differs(amountOf(payments), Number(header.total))),
      wrongAmount: own(books).some(({ header }) => !isCharged(header.total, (bill.total / bill.quantity) * quantity)),
      wrongGoods: own(books).some(({ lines }) => differs(Number(lines[0].quantity_purchased), quantity))
    })
  }
}

/**
 * Each call judges the screen afresh and takes one step, so the work goes on from whatever a fault
 * has left. Only `isFound` is remembered: that this job has searched for its own bill.
 */
function cashierSteps(hands: Hands, side: BillSide, invoice: string, quantity: number): ReturnType<Job['steps']> {
  const { page, press } = hands
  const number = page.getByPlaceholder(WAYS[side.kind].field)
  let isFound = false

  return {
    async billReturn(sight) {
      const { buttons, cart } = sight
      // An empty cart gives 0 pieces.
      const [[name, chosen] = ['', 0]] = Object.entries(cart)
      const has = (button: string) => buttons.includes(button)
      if (hands.isStuck()) return hands.startAnew(sight)

      if (await number.isVisible()) {
        // The return of the job before may still stand there.
        if ((await number.inputValue()) !== invoice || !has('Add to return')) {
          // Lines left in the cart go first, or they would stand beside another bill's search.
          if (chosen) return press(`Delete ${name}`)
          await number.fill(invoice)
          isFound = true
          return number.press('Enter')
        }
        if (!chosen) return press('Add to return')
        // With 3 pieces in the cart and 1 to return, two calls take one off each, and the third
        // goes on.
        return press(chosen > quantity ? `One ${name} less` : 'Return cart (1)')
      }
      // Past the search without having searched, this is another job's return: going on would pay
      // out the wrong bill.
      if (!isFound) return hands.startAnew(sight)
      for (const button of ['Make Payment', 'Next', 'Pay']) if (has(button)) return press(button)
      // The only press here that writes, so the plan's fault strikes at it.
      if (has('Check Out')) return hands.pressToWrite('Check Out', 'completion')
      await page.getByLabel('comment').fill('Torn')
    },
    receipt: hands.closeReceipt
  }
}
