/** A customer pays debts, or the shop pays its own. */
import { moneyDecimals } from '../../../src/common/numbers/decimals'
import type { PersonDocument } from '../../../store-server/documents'
import { billId, clientOf, SIDES, storedBill } from '../clientView'
import { exact, HAIR, sum, type Fraction } from '../fractions'
import { KINDS, type Bill } from '../model'
import { debtOf } from '../rules/books'
import type { Session, Shop } from '../shop'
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
  const amount = inCoins(shop, dice.odds(0.4) ? all : all.percent(dice.upTo(99)))
  if (amount.isZero()) return false
  shop.tell(`${side.person} ${first_name} has ${all} on credit`)
  // Two tills that show the same debt.
  if (dice.odds(0.3)) await settle(shop, dice.pick(shop.sessions), owing, amount)
  await settle(shop, who, owing, amount)
}

/** A shop that has given up its decimals still takes the two of its older bills. */
function inCoins(shop: Shop, amount: Fraction): Fraction {
  const coin = exact(10 ** -moneyDecimals(shop.digits()))
  return amount.over(coin).plus(0.5).floor().times(coin)
}

async function settle(shop: Shop, who: Session, owing: Bill[], amount: Fraction): Promise<void> {
  const [{ cart, kind }] = owing
  const side = SIDES[kind]
  const all = sum(owing.map(bill => bill.debt))
  const isOwed = !inCoins(shop, all).isBelow(amount)
  shop.tell(`${who.name} settles ${amount} of it`)
  const address = kind === 'sale' ? 'sales/makeCustomerCreditPayment' : 'receivings/makeCreditPaymentForSupplierApi'
  const input = {
    [`${side.person}Id`]: cart.person,
    payments: { Cash: amount.toNumber() },
    pendingTransactions: owing.map(({ id }) => ({ [side.id]: id }))
  }
  shop.expectChanges(`${side.person}_${cart.person}\\.credit_balance`)
  for (const bill of owing) shop.expectChanges(`${billId(bill)}\\.(payments|${side.header})`)
  if (!(await shop.ask(who, 'POST', address, input, isOwed ? undefined : /still open|are paid/))) return
  shop.insist(isOwed, 'nobody pays more than is owed', `${amount} by ${side.person} ${cart.person}`)
  // A debt from before the shop gave up a decimal may be a part of a coin off: it goes with the last coin.
  const isAll = inCoins(shop, all).minus(amount).isZero()
  payOff(shop, owing, isAll ? all : amount)
}

/** "All Receivables" or "All Payables", on a device whose copy of the shop's data is behind. */
export const readDues: Step = async (shop, dice, who) => {
  const kind = dice.pick(KINDS)
  const { person } = SIDES[kind]
  const { getAllPendingPayments, getAllSupplierPendingPayments } = clientOf(shop).paymentsQuerySvc
  shop.tell(`${who.name} reads what all ${person}s have on credit`)
  const dues = await (kind === 'sale' ? getAllPendingPayments() : getAllSupplierPendingPayments())
  for (const { person_id, first_name } of shop.ofType<PersonDocument>(person)) {
    const debt = debtOf(shop, kind, person_id)
    const due = dues.get(person_id)?.pendingAmount ?? 0
    shop.check(
      debt.isNear(due, HAIR),
      `the dues of all ${person}s are the model's`,
      `${first_name}: ${due}, not ${debt}`
    )
  }
}

/** The oldest first. */
function payOff(shop: Shop, owing: Bill[], amount: Fraction): void {
  const timeOf = (bill: Bill) => Number(storedBill(shop, bill).header[SIDES[bill.kind].time])
  let rest = amount
  for (const bill of owing.sort((one, other) => timeOf(one) - timeOf(other))) {
    const share = rest.isBelow(bill.debt) ? rest : bill.debt
    if (share.isZero()) continue
    Object.assign(bill, { debt: bill.debt.minus(share), isSettled: true })
    rest = rest.minus(share)
  }
}
