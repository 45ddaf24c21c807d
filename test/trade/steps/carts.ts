/** What every step does that changes an open sale or purchase. */
import type { PersonDocument } from '../../../store-server/documents'
import type { CartAnswer } from '../answers'
import { SIDES } from '../clientView'
import type { Dice } from '../dice'
import { sum, ZERO, type Fraction } from '../fractions'
import { newCart, roundedOff, worthOf, type Bill, type Cart, type Kind, type Line } from '../model'
import { checkCart, termsOf } from '../rules/cart'
import { expectHome, isLate, presentLines, presentSale } from '../sharedSales'
import type { Session, Shop } from '../shop'

export interface CartCall {
  verb: 'GET' | 'POST' | 'PUT'
  /** Without its module. */
  name: string
  input?: object
  /** Refusals that are in order. */
  fair?: RegExp
  /** Absent: it changes what its till shows, and is refused when others have changed that before. */
  kind?: CallKind
}

/** Turns to another cart, reads this one, or adds something to it. */
type CallKind = 'turns' | 'reads' | 'adds'

/** Sends a call, changes the model likewise, and compares the carts. Gives nothing when the call was refused. */
export async function changeCart(
  shop: Shop,
  who: Session,
  kind: Kind,
  call: CartCall,
  change: (answer: CartAnswer) => unknown
): Promise<CartAnswer | undefined> {
  const before = who.shown[kind]
  const answer = await askAsShown<CartAnswer>(shop, who, kind, call)
  if (!answer) return undefined
  if (call.kind !== 'turns') who[kind] = presentSale(who[kind])
  await change(answer)
  const isChange = call.kind === 'adds' || (!call.kind && contentOf(answer) !== contentOf(before))
  if (isChange) who[kind].changedBy.push(who.name)
  checkCart(shop, who, kind, answer)
  return answer
}

const contentOf = (answer?: CartAnswer): string =>
  JSON.stringify([
    answer?.cart,
    answer?.payments,
    answer?.globalDiscountInfo?.percent,
    answer?.bLocalTax,
    answer?.customer_id
  ])

/** When others have changed the sale meanwhile, nothing may be done, and the till shows the present one. */
export async function askAsShown<Answer>(
  shop: Shop,
  who: Session,
  kind: Kind,
  { verb, name, input, fair, kind: callKind }: CartCall
): Promise<Answer | undefined> {
  const isShown = callKind === 'turns' || callKind === 'reads' || kind === 'purchase'
  const isTooLate = !isShown && (who.sale.isClosed || (!callKind && isLate(who)))
  if (kind === 'sale') expectHome(shop, who.sale)
  if (isTooLate) shop.tell(`   ${who.name} has not seen what others did`)
  const answer = await shop.ask<Answer>(who, verb, `${SIDES[kind].module}/${name}`, input, isTooLate ? /^409/ : fair)
  shop.insist(!isTooLate || !answer, 'a till changes nothing that it has not seen', name)
  if (isTooLate) await readCart(shop, who, kind)
  return answer
}

/** What a payment may be refused for. */
export const UNPAYABLE = /less or equal|limit/

export async function readCart(shop: Shop, who: Session, kind: Kind): Promise<CartAnswer> {
  const name = kind === 'sale' ? 'getSalesRestApi' : 'getReceivingsRestApi'
  return (await changeCart(shop, who, kind, { verb: 'GET', name, kind: 'reads' }, () => {}))!
}

/** What somebody acts on: now and then what he saw before others did something. */
export const lookAtCart = async (shop: Shop, dice: Dice, who: Session, kind: Kind): Promise<CartAnswer> =>
  kind === 'sale' && isLate(who) && dice.odds(0.7) ? who.shown.sale : readCart(shop, who, kind)

/** A table's bill and a delivery stay with their orders. */
export async function emptyCart(shop: Shop, who: Session, kind: Kind): Promise<void> {
  const name = kind === 'sale' ? 'cancel_saleRestApi' : 'cancelReceivingsRestApi'
  await changeCart(shop, who, kind, { verb: 'POST', name, kind: 'turns' }, () => (who[kind] = newCart()))
}

/** Puts goods on the line that has grown, or on the new one. */
export function addLine(shop: Shop, cart: Cart, answer: CartAnswer, added: Line): Line {
  const isKnown = ({ line, quantity }: CartAnswer['cart'][number]) =>
    cart.lines.some(other => other.no === line && other.quantity.isNear(quantity))
  const no = answer.cart.find(shown => !isKnown(shown))!.line
  const line = cart.lines.find(other => other.no === no)
  if (!line) return cart.lines[cart.lines.push({ ...added, no }) - 1]
  const isSame = line.lot === added.lot && line.unit === added.unit
  shop.insist(isSame, 'only the same goods share a line', `${line.lot}, ${added.lot}`)
  const quantity = line.quantity.plus(added.quantity)
  return Object.assign(line, {
    quantity,
    serials: [...line.serials, ...added.serials],
    typed: added.typed ?? line.typed
  })
}

export function dropLine(who: Session, kind: Kind, line: Line, answer: CartAnswer): void {
  const cart = who[kind]
  cart.lines = cart.lines.filter(other => other !== line)
  // An emptied cart may be begun anew.
  if (answer.cart.length) return
  if (!answer.payments.length) cart.payments = {}
  if (!answer.globalDiscountInfo?.percent) cart.discount = ZERO
  cart.person = answer[SIDES[kind].personId]
  cart.profile = answer.pProfileId
}

export async function choosePerson(shop: Shop, dice: Dice, who: Session, kind: Kind): Promise<void> {
  const { person, personId } = SIDES[kind]
  const { person_id, first_name } = dice.pick(shop.ofType<PersonDocument>(person))
  shop.tell(`${who.name}'s ${kind} is with ${first_name}`)
  const input = { [personId]: person_id }
  const call: CartCall =
    kind === 'sale'
      ? { verb: 'POST', name: 'addCustomer2SaleRestApi', input, fair: /credit/i }
      : { verb: 'PUT', name: 'addSupplier2RecRestApi', input, fair: /credit/i }
  await changeCart(shop, who, kind, call, () => (who[kind].person = person_id))
}

export async function pay(shop: Shop, who: Session, kind: Kind, payment_type: string, amount: Fraction): Promise<void> {
  shop.tell(`${who.name} pays ${amount} by ${payment_type}`)
  const input = { payment_type, amount_tendered: amount.toNumber() }
  // Two guests who each pay their part are both right. Who owes a credit, the till has to have seen.
  const isPart = payment_type !== SIDES[kind].credit && !dueOf(shop, kind, who[kind]).plus(shop.coin()).isBelow(amount)
  const call: CartCall = {
    verb: 'POST',
    name: 'add_paymentRestApi',
    input,
    fair: UNPAYABLE,
    kind: isPart ? 'adds' : undefined
  }
  await changeCart(shop, who, kind, call, () => {
    const { payments } = who[kind]
    payments[payment_type] = amount.plus(payments[payment_type] ?? 0)
  })
}

/** As the store server reckons it: the total is rounded. */
function dueOf(shop: Shop, kind: Kind, cart: Cart): Fraction {
  const { discountMethod, roundOffMethod } = termsOf(shop, kind)
  const total = sum(worthOf({ ...cart, lines: presentLines(cart) }, discountMethod))
  return roundedOff(total, roundOffMethod).minus(sum(Object.values(cart.payments)))
}

/** Moves the goods and serial numbers of a stored bill, or back when the bill goes. */
export function bookGoods(shop: Shop, { kind, cart }: Pick<Bill, 'kind' | 'cart'>, direction: 1 | -1): void {
  const comesIn = (kind === 'purchase') === (direction === 1)
  for (const line of cart.lines) {
    shop.expectStock(line.item)
    if (line.isFromStock) shop.moveStock(line.lot, line.quantity.times(line.factor).times(comesIn ? 1 : -1))
    for (const number of line.serials) shop.serials.set(number, comesIn ? line.lot : undefined)
  }
  shop.expectChanges(`${SIDES[kind].person}_${cart.person}\\.(credit_balance|lastTS)`)
}
