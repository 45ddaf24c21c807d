/** What goods cost by the morning's documents. Reckoned anew, so that the store server is not its own judge. */
import type { DiscountDocument, ItemDocument, TaxDocument } from '../../store-server/documents'
import { sumOf, type StoredDocument } from './kindOfWrite'

type Wanted = { id: number; quantity: number }[]

const PRICE_PROFILE = 1
/** Bills round each line and each tax. */
const ROUNDING = 0.05

export const isCharged = (total: number | string, expected: number): boolean =>
  Math.abs(Number(total) - expected) < ROUNDING

export function priceList(documents: StoredDocument[]) {
  const byId = new Map(documents.map(document => [document._id, document]))
  const find = <Doc extends StoredDocument>(type: string, id: number | string) => byId.get(`${type}_${id}`) as Doc

  const withTax = (amount: number, taxes: number[], isInclusive: boolean) =>
    isInclusive ? amount : amount * (1 + sumOf(taxes.map(id => find<TaxDocument>('tax', id).percent)) / 100)

  function priced(id: number) {
    const { batches, info } = find<ItemDocument>('item', id)
    return { info, units: Object.values(batches)[0]?.unitsInfo ?? info.unitsInfo }
  }

  return {
    /** By a customer, with the goods' own discounts. */
    paidFor: (goods: Wanted): number =>
      sumOf(
        goods.map(({ id, quantity }) => {
          const { info, units } = priced(id)
          const { discountId, sellingPrice } = units[info.defaultSellingUnitId].pProfilesData[PRICE_PROFILE]
          const percent = discountId ? find<DiscountDocument>('discount', discountId).discount : 0
          return withTax(quantity * sellingPrice * (1 - percent / 100), info.salesTaxes, info.bSPTaxInclusive)
        })
      ),
    /** To a supplier. */
    owedFor: (goods: Wanted): number =>
      sumOf(
        goods.map(({ id, quantity }) => {
          const { info, units } = priced(id)
          const { purchasePrice } = units[info.defaultPurchaseUnitId]
          return withTax(quantity * purchasePrice, info.purchaseTaxes, info.bPPTaxInclusive)
        })
      )
  }
}
