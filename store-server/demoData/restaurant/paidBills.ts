/** The bills of the month up to yesterday, so that the reports have something to show. */
import type { CustomerDocument, ItemDocument, StoredDocument } from '../../documents'
import { newSale, type OpenSale } from '../../sales/openSale/openSale'
import { amountsOf } from '../../sales/openSale/saleAnswer'
import { saleLine, type Documents } from '../../sales/openSale/saleLine'
import { saleDocument, type Checkout, type SaleDocument } from '../../sales/storedSale/saleDocument'
import type { SettingsDocument } from '../../settings/defaultSettings'
import { filledCart } from '../carts'
import { saleTime } from '../dates'
import { checkoutOf, PAYMENT_TYPES } from '../pastSales'
import { randomNumbers } from '../random'

const BILLS = 90
const BILLS_FOR_ONE_GUEST = 4
const BILLS_FOR_ONE_DISCOUNT = 6

interface House {
  menu: StoredDocument[]
  guests: CustomerDocument[]
  sellers: Checkout['employee'][]
  settings: SettingsDocument
}

export async function paidBills({ menu, guests, sellers, settings }: House): Promise<SaleDocument[]> {
  const today = new Date().setHours(0, 0, 0, 0)
  const random = randomNumbers(BILLS)
  const offered = await cookedDishes(menu, settings)

  return Array.from({ length: BILLS }, (_, index) => {
    const time = saleTime(index + random(), BILLS, today)
    // Indexes 0, 4, 8 and so on name a guest, and the division is whole just there. With 12
    // guests, index 44 takes the last one and index 48 starts again with the first.
    const guest = index % BILLS_FOR_ONE_GUEST ? undefined : guests[(index / BILLS_FOR_ONE_GUEST) % guests.length]
    const sale: OpenSale = { ...newSale(), lines: filledCart(offered, random), customer_id: guest?.person_id }
    // Has to happen before the amounts are worked out, or the payment would miss the discount.
    // Index 12 is divisible by both 4 and 6, so that bill has a guest and a discount.
    if (index % BILLS_FOR_ONE_DISCOUNT === 0) Object.assign(sale.lines[0], { discount: 10, discountBy: 'percent' })
    const amounts = amountsOf(sale, settings)
    // One payment covers the whole total, so no bill leaves a debt; the payment types take turns.
    sale.payments = [{ payment_type: PAYMENT_TYPES[index % PAYMENT_TYPES.length], payment_amount: amounts.total }]
    // Writes on the caller's own object. A later bill of the same guest overwrites the time, so
    // the guest's last bill decides.
    if (guest) guest.lastTS = String(time)
    const checkout = { ...checkoutOf(index + 1, time, guest), employee: sellers[index % sellers.length], settings }
    return saleDocument(sale, checkout, amounts)
  })
}

/** They come from no stock, so their sale leaves the inventories as they are. */
function cookedDishes(menu: StoredDocument[], settings: SettingsDocument) {
  // `saleLine` gets its documents from the menu in memory, as nothing is stored yet. Only `get` is
  // there; the cast lets it pass as `Documents`.
  const documents = { get: async id => menu.find(({ _id }) => _id === id) } as Documents
  const items = menu.filter(({ _id }) => _id.startsWith('item_')) as ItemDocument[]
  // Catch of the Day is left out: its price is set at the sale, and the menu has it at 0.
  const dishes = items.filter(({ info }) => info.ItemType === 'Prepared' && !info.bOTG)
  return Promise.all(dishes.map(({ item_id }) => saleLine(documents, settings, { item_id })))
}
