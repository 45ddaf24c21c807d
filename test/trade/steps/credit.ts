/** A customer pays debts, or the shop pays its own. */
import type { PersonDocument } from '../../../store-server/documents'
import { billId, SIDES, storedBill } from '../clientView'
import { sum, type Fraction } from '../fractions'
import { KINDS, type Bill } from '../model'
import type { Shop } from '../shop'
import type { Step } from './step'

export const payDebt: Step = async (shop, dice, who) => {
  const kind = dice.pick(KINDS)
  const side = SIDES[kind]
  const { person_id, first_name } = dice.pick(shop.ofType<PersonDocument>(side.person))
  const owing = shop.bills.filter(
    bill => bill.kind === kind && !bill.isGone && bill.cart.person === person_id && !bill.debt.isZero()
  )
  if (!owing.length) return false
  const all = sum(owing.map(bill => bill.debt))
  const coin = shop.coin()
  const amount = (dice.odds(0.4) ? all : all.percent(dice.upTo(99))).over(coin).plus(0.5).floor().times(coin)
  if (amount.isZero()) return false
  shop.tell(`${who.name} settles ${amount} of ${all} with ${side.person} ${first_name}`)
  const address = kind === 'sale' ? 'sales/makeCustomerCreditPayment' : 'receivings/makeCreditPaymentForSupplierApi'
  const input = {
    [`${side.person}Id`]: person_id,
    payments: { Cash: amount.toNumber() },
    pendingTransactions: owing.map(({ id }) => ({ [side.id]: id }))
  }
  if (!(await shop.ask(who, 'POST', address, input))) return
  shop.expectChanges(`${side.person}_${person_id}\\.credit_balance`)
  payOff(shop, owing, amount)
}

/** The oldest first. */
function payOff(shop: Shop, owing: Bill[], amount: Fraction): void {
  const timeOf = (bill: Bill) => Number(storedBill(shop, bill).header[SIDES[bill.kind].time])
  let rest = amount
  for (const bill of owing.sort((one, other) => timeOf(one) - timeOf(other))) {
    const share = rest.isBelow(bill.debt) ? rest : bill.debt
    if (share.isZero()) return
    shop.expectChanges(`${billId(bill)}\\.(payments|${SIDES[bill.kind].header})`)
    Object.assign(bill, { debt: bill.debt.minus(share), isSettled: true })
    rest = rest.minus(share)
  }
}
