/** What happens to the shop as a whole: other settings, and a store server that starts again, devices too. */
import { KINDS, newCart } from '../model'
import type { Session, Shop } from '../shop'
import { readCart } from './carts'
import type { Step } from './step'

export const changeSettings: Step = async (shop, dice) => {
  const what = dice.pick([
    'profile',
    'profile',
    'profile',
    'round-off',
    'round-off',
    'discount method',
    'decimals'
  ] as const)
  const hasPayments = shop.sessions.some(who => KINDS.some(kind => Object.keys(who[kind].payments).length))
  if (what === 'decimals' && (shop.parked.size || hasPayments)) return false
  await shop.changeSettings(({ numberFormat, salesConfig }) => {
    const value = {
      profile: () => (salesConfig.pProfileId = dice.pick([1, 2])),
      'round-off': () => (numberFormat.roundOffMethod = dice.pick(['none', 'round', 'upward', 'downward'])),
      'discount method': () => (salesConfig.discountMethod = dice.pick(['onTotal', 'onTaxable'])),
      decimals: () => (numberFormat.decimalDigits = dice.pick([0, 1, 2, 3]))
    }[what]()
    shop.tell(`the shop's ${what} becomes ${value}`)
  })
  if (what === 'decimals' && shop.bills.length) shop.circumstance = ' (after the decimals were changed)'
}

/** After a reload, a log-out or a crash of the device. */
export const signInAgain: Step = async (shop, _dice, who) => {
  shop.tell(`${who.name} logs in again`)
  await findCarts(shop, who)
}

export const restart: Step = async shop => {
  if (!shop.options.folder) return false
  shop.tell('the server restarts')
  await shop.restart()
  for (const who of shop.sessions) await findCarts(shop, who)
  shop.expectChanges('_design')
}

/** Whoever logs in on the same device finds what he has begun. What several tills can have open lives with its order. */
async function findCarts(shop: Shop, who: Session): Promise<void> {
  await shop.signIn(who)
  for (const kind of KINDS) {
    const { delivery, lines, order, payments } = who[kind]
    const isBegun = lines.length + Object.keys(payments).length > 0
    if (!isBegun || delivery || order) who[kind] = newCart()
    await readCart(shop, who, kind)
  }
}
