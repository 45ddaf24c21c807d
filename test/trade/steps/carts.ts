/** What every step does that changes an open sale or purchase. */
import type { PersonDocument } from '../../../store-server/documents'
import type { CartAnswer } from '../answers'
import { SIDES } from '../clientView'
import type { Dice } from '../dice'
import { ZERO, type Fraction } from '../fractions'
import { newCart, type Bill, type Cart, type Kind, type Line } from '../model'
import { checkCart } from '../rules/cart'
import type { Session, Shop } from '../shop'

export interface CartCall {
  verb: 'GET' | 'POST' | 'PUT'
  /** Without its module. */
  name: string
  input?: object
  /** Refusals that are in order. */
  fair?: RegExp
}

/** Sends a call, changes the model likewise, and compares the carts. Gives nothing when the call was refused. */
export async function changeCart(
  shop: Shop,
  who: Session,
  kind: Kind,
  { verb, name, input, fair }: CartCall,
  change: (answer: CartAnswer) => unknown
): Promise<CartAnswer | undefined> {
  const answer = await shop.ask<CartAnswer>(who, verb, `${SIDES[kind].module}/${name}`, input, fair)
  if (!answer) return undefined
  await change(answer)
  checkCart(shop, who, kind, answer)
  return answer
}

/** What a payment may be refused for. Another till may have completed the order of the bill. */
export const UNPAYABLE = /less or equal|limit|not open any more/

export async function readCart(shop: Shop, who: Session, kind: Kind): Promise<CartAnswer> {
  const name = kind === 'sale' ? 'getSalesRestApi' : 'getReceivingsRestApi'
  return (await changeCart(shop, who, kind, { verb: 'GET', name }, () => {}))!
}

export async function emptyCart(shop: Shop, who: Session, kind: Kind): Promise<void> {
  const name = kind === 'sale' ? 'cancel_saleRestApi' : 'cancelReceivingsRestApi'
  await changeCart(shop, who, kind, { verb: 'POST', name }, () => (who[kind] = newCart()))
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
  if (!answer.payments.length) cart.payments = cart.order?.payments ?? {}
  if (!answer.globalDiscountInfo?.percent) cart.discount = ZERO
  cart.person = answer[SIDES[kind].personId]
  cart.profile = answer.pProfileId
}

export async function choosePerson(shop: Shop, dice: Dice, who: Session, kind: Kind): Promise<void> {
  const { credit, person, personId } = SIDES[kind]
  const { person_id, first_name } = dice.pick(shop.ofType<PersonDocument>(person))
  shop.tell(`${who.name}'s ${kind} is with ${first_name}`)
  const input = { [personId]: person_id }
  const call: CartCall =
    kind === 'sale'
      ? { verb: 'POST', name: 'addCustomer2SaleRestApi', input, fair: /credit/i }
      : { verb: 'PUT', name: 'addSupplier2RecRestApi', input, fair: /credit/i }
  const cart = who[kind]
  if (cart.order) shop.expectChanges(`table_${cart.order.table_no}\\.`)
  await changeCart(shop, who, kind, call, () => {
    cart.person = person_id
    if (cart.order?.payments[credit]) cart.order.debtor = person_id
  })
}

export async function pay(shop: Shop, who: Session, kind: Kind, payment_type: string, amount: Fraction): Promise<void> {
  shop.tell(`${who.name} pays ${amount} by ${payment_type}`)
  const input = { payment_type, amount_tendered: amount.toNumber() }
  const { order, payments, person } = who[kind]
  if (order) shop.expectChanges(`table_${order.table_no}\\.`)
  const call = { verb: 'POST', name: 'add_paymentRestApi', input, fair: UNPAYABLE } as const
  await changeCart(shop, who, kind, call, () => {
    if (order && payment_type === SIDES.sale.credit && !payments[payment_type]) order.debtor = person
    payments[payment_type] = amount.plus(payments[payment_type] ?? 0)
  })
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
