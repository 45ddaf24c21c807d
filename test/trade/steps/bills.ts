/** What is done to stored sales and purchases. */
import type { PersonDocument } from '../../../store-server/documents'
import { receiptOf, type CartAnswer } from '../answers'
import { billId, readBill, SIDES, storedBill } from '../clientView'
import { KINDS } from '../model'
import { bookGoods } from './carts'
import { someBill, type Step } from './step'

export const reprint: Step = async (shop, dice, who) => {
  const kind = dice.pick(KINDS)
  const bill = someBill(shop, dice, kind)
  if (!bill) return false
  shop.tell(`${who.name} prints ${kind} ${bill.id} again`)
  const address = kind === 'sale' ? 'sales/printSaleRestApi' : 'receivings/printPurchase'
  const answer = await shop.ask<CartAnswer>(who, 'GET', address, { [`${kind}Id`]: bill.id })
  if (!answer) return
  const now = receiptOf(answer)
  const what = bill.total.isNear(answer.total) ? 'lines, taxes and change' : 'total'
  shop.check(now === bill.receipt, `a ${kind} printed again has the same ${what}`, `${now}, was ${bill.receipt}`)
}

export const editHeader: Step = async (shop, dice, who) => {
  const kind = dice.pick(KINDS)
  const [bill, side] = [someBill(shop, dice, kind), SIDES[kind]]
  if (!bill) return false
  const { person_id, first_name } = dice.pick(shop.ofType<PersonDocument>(side.person))
  shop.tell(`${who.name} gives ${kind} ${bill.id} to ${first_name}`)
  const address = kind === 'sale' ? 'sales/saveEditSalesRestApi' : 'receivings/saveRecvEditRestApi'
  const input = { sale_id: bill.id, recv_id: bill.id, [side.personId]: person_id, comment: 'New; text' }
  const before = storedBill(shop, bill).header
  if (!(await shop.ask(who, 'GET', address, input, /can't change/))) return
  bill.cart.person = person_id
  shop.expectChanges(`${billId(bill)}\\.(${side.header}|status|credit_balance)`)
  const after = readBill(await shop.server.databases.maindb.get(billId(bill)), kind).header
  const others = Object.keys(after).filter(
    key =>
      !/^(customer|supplier|GSTIN|comment|state_name)/.test(key) &&
      JSON.stringify(after[key]) !== JSON.stringify(before[key])
  )
  shop.check(!others.length, 'a new header keeps its other fields', others.join())
}

export const deleteBill: Step = async (shop, dice, who) => {
  const kind = dice.pick(KINDS)
  const bill = someBill(shop, dice, kind)
  if (!bill) return false
  const { id, isSettled } = bill
  const [address, input] = {
    sale: ['sales/deleteSaleRestApi', { sale_id: id }] as const,
    purchase: ['receivings/deleteRecvRestApi', { receiving_id: id }] as const
  }[kind]
  shop.tell(`${who.name} deletes ${kind} ${id}`)
  const numbers = bill.cart.lines.flatMap(line => line.serials)
  const hasMoved = numbers.some(number => Boolean(shop.serials.get(number)) === (kind === 'sale'))
  if (!(await shop.ask(who, 'GET', address, input, isSettled || hasMoved ? /./ : /has left/))) return
  shop.insist(!isSettled, 'a bill with returns or later payments stays', `${kind} ${id}`)
  bookGoods(shop, Object.assign(bill, { isGone: true }), -1)
  shop.expectChanges(`${billId(bill)}\\.deleted`)
}
