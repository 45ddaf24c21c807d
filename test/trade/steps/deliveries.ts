/** Goods that are carried to a customer's home: the order, and what is done with it until it is billed. */
import type { PersonDocument } from '../../../store-server/documents'
import { newCart } from '../model'
import { askAsShown, emptyCart, readCart } from './carts'
import type { Step } from './step'

/** "Make Delivery": a new order, or one that was opened and changed. */
export const sendHome: Step = async (shop, dice, who) => {
  const { delivery, lines, order } = who.sale
  if (!lines.length || order) return false
  const { first_name, person_id } = dice.pick(shop.ofType<PersonDocument>('customer'))
  shop.tell(`${who.name} sends the sale to ${first_name}'s home`)
  const input = { customer_id: person_id }
  shop.expectChanges('hd', 'counter_hd')
  const call = { verb: 'POST', name: 'saveDeliveryRetailRestApi', input, fair: /credit/i } as const
  const answer = await askAsShown<{ sale_id: number }>(shop, who, 'sale', call)
  if (!answer) return
  const { sale_id } = answer
  shop.insist(!delivery || delivery === sale_id, 'a changed delivery stays one', `${sale_id}, was ${delivery}`)
  // Sent to the same home again, it is as the other tills show it.
  if (!delivery || who.sale.person !== person_id) who.sale.changedBy.push(who.name)
  shop.deliveries.set(sale_id, Object.assign(who.sale, { delivery: sale_id, person: person_id }))
  who.sale = newCart()
}

/** "Order for Payment". */
export const openDelivery: Step = async (shop, dice, who) => {
  const [sale_id, sale] = dice.pick([...shop.deliveries]) ?? []
  if (!sale || (who.sale.lines.length && !who.sale.delivery)) return false
  await emptyCart(shop, who, 'sale')
  shop.tell(`${who.name} opens delivery ${sale_id}`)
  shop.expectChanges(`hd_${sale_id}\\.`)
  await shop.done(who, 'POST', 'sales/loadHDOrderRestApi', { sale_id })
  who.sale = sale
  await readCart(shop, who, 'sale')
}
