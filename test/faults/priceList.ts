/** What goods cost by the morning's documents. Reckoned anew, so that the store server is not its own judge. */
import type {
  ChargeDocument,
  DiscountDocument,
  ItemDocument,
  ItemInfo,
  ProfileDocument,
  TaxDocument
} from '../../store-server/documents'
import { sumOf, type StoredDocument } from './kindOfWrite'

interface Wanted {
  id: number
  quantity: number
}

const PRICE_PROFILE = 1
/** Bills round each line and each tax. */
const ROUNDING = 0.05

export const isCharged = (total: number | string, expected: number): boolean =>
  Math.abs(Number(total) - expected) < ROUNDING

/** The profile has the charges on all goods, and the taxes for those that have none of their own. */
export function priceList(documents: StoredDocument[], profile?: ProfileDocument) {
  const byId = new Map(documents.map(document => [document._id, document]))
  const find = <Doc extends StoredDocument>(type: string, id: number | string) => byId.get(`${type}_${id}`) as Doc
  const percentOf = (type: 'tax' | 'charge', ids: number[] = []) =>
    sumOf(ids.map(id => find<TaxDocument | ChargeDocument>(type, id).percent))

  function priced(id: number) {
    const { batches, info } = find<ItemDocument>('item', id)
    return { info, units: Object.values(batches)[0]?.unitsInfo ?? info.unitsInfo }
  }

  function salesTaxes({ ItemType, salesTaxes }: ItemInfo): number[] | undefined {
    if (salesTaxes?.length || !profile) return salesTaxes
    const { liquorTaxes, normalTaxes, preparedTaxes } = profile
    return { Liquor: liquorTaxes, Prepared: preparedTaxes }[String(ItemType)] ?? normalTaxes
  }

  const withTaxes = (price: number, percent: number, isInclusive: boolean) =>
    isInclusive ? price : price * (1 + percent / 100)

  function paidForOne({ id, quantity }: Wanted): number {
    const { info, units } = priced(id)
    const { discountId, sellingPrice } = units[info.defaultSellingUnitId].pProfilesData[PRICE_PROFILE]
    const discount = discountId ? find<DiscountDocument>('discount', discountId).discount : 0
    const percent = percentOf('tax', salesTaxes(info)) + percentOf('charge', profile?.charges)
    return withTaxes(quantity * sellingPrice * (1 - discount / 100), percent, info.bSPTaxInclusive)
  }

  function owedForOne({ id, quantity }: Wanted): number {
    const { info, units } = priced(id)
    const price = units[info.defaultPurchaseUnitId].purchasePrice
    return withTaxes(quantity * price, percentOf('tax', info.purchaseTaxes), info.bPPTaxInclusive)
  }

  return {
    /** By a customer, with the goods' own discounts. */
    paidFor: (goods: Wanted[]): number => sumOf(goods.map(paidForOne)),
    /** To a supplier. */
    owedFor: (goods: Wanted[]): number => sumOf(goods.map(owedForOne))
  }
}
