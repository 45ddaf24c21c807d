/** What happens to the shop as a whole: other settings, and a store server that starts again. */
import { KINDS } from '../model'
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
  if (what === 'decimals' && (!shop.options.isRare || shop.parked.size || hasPayments)) return false
  await shop.changeSettings(({ numberFormat, salesConfig }) => {
    const value = {
      profile: () => (salesConfig.pProfileId = dice.pick([1, 2])),
      'round-off': () => (numberFormat.roundOffMethod = dice.pick(['none', 'round', 'upward', 'downward'])),
      'discount method': () => (salesConfig.discountMethod = dice.pick(['onTotal', 'onTaxable'])),
      decimals: () => (numberFormat.decimalDigits = dice.pick([0, 2, 3]))
    }[what]()
    shop.tell(`the shop's ${what} becomes ${value}`)
  })
  if (what === 'decimals' && shop.bills.length) shop.circumstance = ' (after the decimals were changed)'
}

export const restart: Step = async shop => {
  if (!shop.options.folder) return false
  shop.tell('the server restarts')
  await shop.restart()
  await shop.signIn()
  shop.expectChanges('_design')
}
