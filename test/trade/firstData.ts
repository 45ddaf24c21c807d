/** What a shop needs before anybody can trade in it: units, taxes, persons, tables, and settings by chance. */
import type { Dice } from './dice'
import { SLAB } from './model'
import type { Shop } from './shop'

// Numbers that the store server gives in this order.
export const [NOS, BOX, CARTON, KG, GRAM] = [1, 2, 3, 4, 5]
export const UNIT_NAMES = ['', 'Nos', 'Box', 'Carton', 'Kg', 'Gram']
export const [RETAIL_PRICES, WHOLESALE_PRICES] = [1, 2]
/** In percent. */
export const OFFER = 7.5
export const SERVICE_CHARGE = 10
export const WHOLESALE_DISCOUNT = 10

export async function fillShop(shop: Shop, dice: Dice): Promise<void> {
  for (const who of shop.sessions) await shop.signIn(who)
  await createMasterData(shop)
  await createPersons(shop)
  if (shop.options.appType === 'restaurant')
    for (const table_no of [1, 2]) await create(shop, 'tables/createTableRestApi', { table_no })
  await chooseSettings(shop, dice)
  await shop.readChanges()
}

const create = (shop: Shop, address: string, input: object) => shop.done(shop.sessions[0], 'POST', address, input)

async function createMasterData(shop: Shop): Promise<void> {
  const entry = (kind: string, fields: object) => create(shop, `globalConfigs/create${kind}`, fields)
  for (const name of UNIT_NAMES.slice(BOX)) await entry('Unit', { name })
  for (const percent of [5, 18, 0.25]) await entry('Tax', { name: 'GST', percent })
  await entry('Tax', { name: 'CESS', percent: 12 })
  await entry('Tax', { name: 'VAT', percent: 14.5 })
  for (const name of ['CGST', 'UTGST']) await entry('Tax', { name, percent: 9 })
  await entry('Category', { name: 'Goods' })
  await entry('Slab', { name: 'Clothes', taxName: 'GST', rates: SLAB })
  await entry('Discount', { name: 'Offer', discount: OFFER })
  await entry('Charge', { name: 'Service', percent: SERVICE_CHARGE })
  await entry('Profile', { name: 'Dining', preparedTaxes: [1], charges: [1] })
  await entry('PriceProfile', { name: 'Wholesale', refId: RETAIL_PRICES, deltaPercent: -WHOLESALE_DISCOUNT })
  await entry('Variant', { name: 'Size', values: [{ name: 'S' }, { name: 'M' }, { name: 'L' }] })
}

async function createPersons(shop: Shop): Promise<void> {
  for (const first_name of ['P1', 'P2']) {
    const person = { first_name, company_name: 'Firm', allow_credit: 'Allow', credit_limit: 1e9 }
    await create(shop, 'customers/create', { customer: person })
    await create(shop, 'suppliers/create', { supplier: person })
  }
}

async function chooseSettings(shop: Shop, dice: Dice): Promise<void> {
  const { appType } = shop.options
  await shop.changeSettings(({ numberFormat, salesConfig, discount, taxProfile }) => {
    Object.assign(numberFormat, {
      decimalDigits: dice.pick([0, 1, 2, 2, 3]),
      roundOffMethod: dice.pick(['none', 'none', 'round', 'upward', 'downward'])
    })
    Object.assign(salesConfig, { discountMethod: dice.pick(['onTotal', 'onTaxable']) })
    Object.assign(discount, { defaultSalesDiscount: dice.pick([0, 0, 0, 5]) })
    Object.assign(taxProfile, { id: appType === 'restaurant' && dice.odds(0.7) ? 1 : 0 })
  })
  const { numberFormat, salesConfig, discount, taxProfile } = shop.settings
  const charge = taxProfile.id ? `, service charge ${SERVICE_CHARGE}%` : ''
  shop.tell(
    `${appType}, ${shop.digits()} decimals, round-off ${numberFormat.roundOffMethod}, ${salesConfig.discountMethod}, ` +
      `default discount ${discount.defaultSalesDiscount}%${charge}`
  )
}
