/** What is done to a sale before it is paid. */
import { installDiscount } from '../../../src/cart/salesControllerCommonSvc/discount'
import type { CartScreen } from '../../../src/cart/salesControllerCommonSvc/salesCartKit'
import { typedDiscount } from '../../../src/cart/salesControllerCommonSvc/cartLines'
import type { CartLine } from '../../../src/cart/serverSale'
import type { ItemBatch, ItemDocument, ItemInfo } from '../../../store-server/documents'
import type { CartAnswer } from '../answers'
import { clientOf } from '../clientView'
import type { Dice } from '../dice'
import { GRAM, OFFER, RETAIL_PRICES, SERVICE_CHARGE, UNIT_NAMES, WHOLESALE_DISCOUNT } from '../firstData'
import { exact, HAIR, ONE, ZERO, type Fraction } from '../fractions'
import { factorOf, lotOf, newCart, ratesOf, type Line } from '../model'
import type { Session, Shop } from '../shop'
import { isLate } from '../sharedSales'
import { addLine, changeCart, lookAtCart } from './carts'
import {
  asUnits,
  hasStock,
  percentOf,
  serialsIn,
  someBatch,
  someItem,
  someMoney,
  someQuantity,
  type Step
} from './step'

export const scan: Step = async (shop, dice, who) => {
  const item = someItem(shop, dice)
  return item ? scanBatch(shop, dice, who, item, someBatch(dice, item)) : false
}

/**
 * Puts one unit of the batch into the cart, in the item's default selling unit, and adds the line
 * to the model once the server has answered. Gives `false` if a serialized item has no free number
 * left.
 */
export async function scanBatch(shop: Shop, dice: Dice, who: Session, item: ItemDocument, batch: ItemBatch) {
  const { item_id, info } = item
  const unit = info.defaultSellingUnitId
  const lot = lotOf(item_id, batch)
  const number = dice.pick(serialsIn(shop, lot).filter(one => !isInCart(shop, who, one)))
  // Goods without serial numbers leave `number` undefined too, so the item has to be asked as
  // well.
  if (info.is_serialized && !number) return false
  // A cart keeps the price profile of its first scan, which is stored in the callback below. The
  // shop's setting counts only until then, so changing it does not touch a cart in progress.
  const { profile = shop.settings.salesConfig.pProfileId } = who.sale
  const { price, isOwn, hasOffer } = listedPrice(batch, unit, profile)
  shop.tell(`${who.name} scans ${lot} (${UNIT_NAMES[unit]} at ${price}) ${number ?? ''}`)
  const input = {
    item: item_id,
    stockKey: batch.stockKey,
    unitId: unit,
    uniqueDetails: number && asUnits([number])[0]
  }
  await changeCart(shop, who, 'sale', { verb: 'POST', name: 'additemRestApi', input, kind: 'adds' }, answer => {
    const count = who.sale.lines.length
    who.sale.profile = profile
    const line = addLine(shop, who.sale, answer, {
      no: 0,
      item: item_id,
      lot,
      unit,
      price,
      quantity: ONE,
      returned: ZERO,
      factor: factorOf(batch.unitsInfo, unit, info.baseUnitId),
      discount: exact(hasOffer ? OFFER : shop.settings.discount.defaultSalesDiscount),
      taxes: info.salesTaxes,
      tax: salesTaxOf(shop, info),
      hasSlab: Boolean(info.salesSlab),
      isInclusive: info.bSPTaxInclusive,
      charge: exact(shop.settings.taxProfile.id ? SERVICE_CHARGE : 0),
      serials: number ? [number] : [],
      isFromStock: hasStock(shop, info)
    })
    // The scan added no line of its own to the model, so there is no new price to take over or to
    // check.
    if (who.sale.lines.length === count) return
    // The model goes on with the price the server charged, so that a permitted rounding does not
    // show up again as a difference in later totals. `price` remains as the expected value.
    line.price = exact(answer.cart.at(-1)!.price)
    // A price that is reckoned from another profile's may be rounded.
    const slack = isOwn || unit === GRAM ? HAIR : shop.coin().over(2).plus(HAIR)
    shop.check(line.price.isNear(price, slack), "the till charges the item's price", `${line.price}, not ${price}`)
  })
}

/** Only a restaurant knows what lies in other carts and on the tables. */
function isInCart(shop: Shop, who: Session, number: string): boolean {
  const everywhere = [...shop.sessions.map(one => one.sale.lines), ...shop.orders.flatMap(order => order.kots)].flat()
  // In retail, a number that lies in another till's cart can therefore still be picked here.
  const lines = shop.options.appType === 'retail' ? who.sale.lines : everywhere
  return lines.some(line => line.serials.includes(number))
}

/** Of the price profile, or reckoned from the retail price. */
function listedPrice({ unitsInfo }: ItemBatch, unit: number, profile: number) {
  const prices = unitsInfo[unit].pProfilesData
  const [own, retail] = [prices[profile], prices[RETAIL_PRICES]]
  // Without a price of its own, a profile gets the retail price less the discount: if that were 10
  // percent, 200 would become 180. `isOwn` tells the caller which case it was, since only the
  // reckoned price may be rounded.
  const price = own ? exact(own.sellingPrice) : exact(retail.sellingPrice).percent(100 - WHOLESALE_DISCOUNT)
  return { price, isOwn: Boolean(own), hasOffer: Boolean((own ?? retail).discountId) }
}

function salesTaxOf(shop: Shop, { salesTaxes, salesSlab, ItemType }: ItemInfo): Fraction {
  // The tax with id 1 steps in only for prepared items that have neither taxes nor a slab of their
  // own, and only while a tax profile is set. Otherwise the item's own taxes are summed, and an
  // empty list gives zero.
  const isTaxedByProfile = shop.settings.taxProfile.id && !salesTaxes.length && !salesSlab && ItemType === 'Prepared'
  return percentOf(shop, isTaxedByProfile ? [1] : salesTaxes)
}

export const editSaleLine: Step = async (shop, dice, who) => {
  if (!who.sale.lines.length) return false
  await lookAtCart(shop, dice, who, 'sale')
  // Picked only after the look at the cart, which may have changed the lines; if none is left,
  // `line` is undefined and nothing is sent.
  const line = dice.pick(who.sale.lines)
  const edit = line && someEdit(shop, dice, line)
  if (edit) await changeLine(shop, who, line, edit)
}

type LineEdit = Partial<Pick<CartLine, 'quantity' | 'price' | 'discount' | 'discountBy'>>

function someEdit(shop: Shop, dice: Dice, line: Line): LineEdit | undefined {
  const what = dice.pick(['quantity', 'quantity', 'quantity', 'price', 'percent'] as const)
  // A line with serial numbers keeps its quantity, because that has to agree with the numbers it
  // holds.
  if (what === 'quantity') return line.serials.length ? undefined : { quantity: someQuantity(dice, line.unit) }
  if (what === 'price') return { price: someMoney(shop, dice) }
  return { discount: dice.pick([0, 5, 12.5, 33, 100]) }
}

export async function changeLine(shop: Shop, who: Session, line: Line, edit: LineEdit): Promise<void> {
  const shown = who.shown.sale.cart.find(one => one.line === line.no) as unknown as CartLine | undefined
  if (!shown) return
  // The whole line is sent as this session's screen shows it, with the discount turned back into
  // what one would type. `edit` comes last so that it wins over both.
  const sent = { ...shown, discount: typedDiscount(shown), ...edit }
  const { quantity, price, discount, discountBy } = sent
  shop.tell(`${who.name} line ${line.no}: ${quantity} at ${price} less ${discount} (${discountBy})`)
  if (edit.discount === undefined && !isLate(who)) {
    const figures = `${line.discount} -> ${discount}`
    shop.check(line.discount.isNear(discount, HAIR), 'another edit of a line keeps its discount', figures)
  }
  await changeCart(shop, who, 'sale', { verb: 'POST', name: 'editItemRestApi', input: sent }, () => {
    // All three values are taken over, not just the edited one, because the server gets all three:
    // an old price on the screen is sent along with a new quantity.
    Object.assign(line, { quantity: exact(quantity), price: exact(price), discount: exact(discount) })
  })
}

export const billDiscount: Step = async (shop, dice, who) => {
  if (!who.sale.lines.length) return false
  const shown = await lookAtCart(shop, dice, who, 'sale')
  // A typed amount stays within a quarter of the subtotal: up to 25 for a subtotal of 100. Zero
  // means that a percentage is picked instead.
  const amount = dice.odds(0.5) && shown.subtotal > 20 ? dice.upTo(Math.floor(shown.subtotal / 4)) : 0
  const value = amount ? percentOfAmount(shop, shown, amount) : dice.pick([0, 2.5, 10, 50, 100])
  shop.tell(`${who.name} gives ${amount ? `the amount ${amount}` : `${value}%`} off the bill`)
  const call = { verb: 'POST', name: 'setGlobalDiscount', input: { value, bPercent: true } } as const
  await changeCart(shop, who, 'sale', call, ({ globalDiscountInfo, subtotal }) => {
    const rates = () => ratesOf(who.sale, shop.settings.salesConfig.discountMethod).join()
    const before = rates()
    // `before` has to be read ahead of this line, since `rates` looks at the cart's current
    // discount. If the discount moves a line to another tax rate, the typed amount is not checked.
    who.sale.discount = exact(value)
    // The form works with the taxes from before the discount.
    if (!amount || !subtotal || rates() !== before) return
    const given = globalDiscountInfo!.amt
    // Each line may be rounded by itself, so three lines in coins of 0.01 may miss the amount by
    // 0.03.
    const isTyped = exact(amount).isNear(given, shop.coin().times(who.sale.lines.length))
    shop.check(isTyped, 'a bill discount is the typed amount', `${given}, not ${amount}`)
  })
}

/** The form turns a typed amount into the percent that it sends. */
function percentOfAmount(shop: Shop, shown: CartAnswer, amount: number): number {
  const screen = { serverSalesDataClone: { salesData: shown } } as unknown as CartScreen
  // Gives the bare `screen` object its `calculatePercent`. That works in place: it reads `amt`
  // from `shown` and leaves the result in `percent`, so the caller's cart answer is changed too.
  installDiscount(screen, clientOf(shop))
  shown.globalDiscountInfo!.amt = amount
  screen.calculatePercent()
  return shown.globalDiscountInfo!.percent
}

/** Sets the sale aside, or goes on with one that was. A table's bill and a delivery need no place of their own. */
export const park: Step = async (shop, dice, who) => {
  const { parked } = shop
  const { delivery, lines, order, payments } = who.sale
  const id = dice.pick([...parked.keys()])
  // Gives up if there is neither a parked sale to resume nor a line to park. Carts with serial
  // numbers stay out, so `isInCart` need not search the parked ones.
  if (lines.some(line => line.serials.length) || (!id && !lines.length)) return false
  const resumes = Boolean(id) && (!lines.length || dice.odds(0.5))
  shop.tell(resumes ? `${who.name} resumes sale ${id}` : `${who.name} parks the sale`)
  shop.expectChanges('suspendedSale')
  const call = resumes
    ? ({ verb: 'POST', name: 'unsuspendSaleRestApi', input: { suspended_sale_id: id }, kind: 'turns' } as const)
    : ({ verb: 'PUT', name: 'suspendSaleRestApi', kind: 'turns' } as const)
  await changeCart(shop, who, 'sale', call, async () => {
    // The server's answer is not used for the new id. It is found as the one listed sale that
    // `parked` does not know yet.
    const listed = await shop.done<{ sale_id: number }[]>(who, 'GET', 'sales/allSuspendedSalesRestApi')
    // Resuming is a swap: a cart that has been begun is parked at the same time, even if it holds
    // only payments.
    const isBegun = lines.length + Object.keys(payments).length > 0
    if (isBegun && !order && !delivery)
      parked.set(listed.find(({ sale_id }) => !parked.has(sale_id))!.sale_id, who.sale)
    // The old cart must be in `parked` before it is replaced here, and the resumed one must be
    // fetched before its entry is deleted.
    who.sale = resumes ? parked.get(id)! : newCart()
    if (resumes) parked.delete(id)
  })
}
