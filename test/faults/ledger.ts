/** Stock and debts must have changed by just what the day's documents say. */
import type { InventoryDocument, PersonDocument } from '../../store-server/documents'
import { differs, ofType, sumOf, type Books, type Movement, type StoredDocument } from './kindOfWrite'

/**
 * The same stock in three forms: the total, the sum of its entries and the sum of its
 * transactions. Each must move by the same change, so that a total which has drifted from its
 * parts shows.
 */
const stockFigures = ({ quantity, stock, transactions }: InventoryDocument) => [
  quantity,
  sumOf(Object.values(stock).map(entry => entry.quantity)),
  sumOf(Object.values(transactions).map(movement => movement.trans_inventory))
]

const debtFigures = ({ credit_balance }: PersonDocument) => [Number(credit_balance) || 0]

/** How many inventories and persons have changed otherwise. */
export function unexplained({ after, before }: Books, movements: Movement[]): { stock: number; credit: number } {
  const earlier = new Map(before.map(document => [document._id, document]))

  function breaches<Doc extends StoredDocument>(type: string, figuresOf: (document: Doc) => number[]): number {
    return ofType<Doc>(after, type).filter(document => {
      // Movements of one document add up over all kinds of writes. Without any the sum is 0, so an
      // unexplained change counts too.
      const change = sumOf(movements.filter(({ of }) => of === document._id).map(({ by }) => by))
      // Expects each such document to exist in the morning: the figures of undefined would throw.
      const figuresBefore = figuresOf(earlier.get(document._id) as Doc)
      // However many figures are off, a document counts once.
      return figuresOf(document).some((figure, place) => differs(figure - figuresBefore[place], change))
    }).length
  }

  return {
    stock: breaches('inventory', stockFigures),
    credit: breaches('customer', debtFigures) + breaches('supplier', debtFigures)
  }
}
