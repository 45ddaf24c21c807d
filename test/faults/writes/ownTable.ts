/** A table for one job alone, and the way to it from the tables screen. */
import { kotId, newTable, type Kot, type TableDocument } from '../../../store-server/restaurant/tables'
import { ofType, type Books, type Hands, type StoredDocument } from '../kindOfWrite'
import { oneOf, type Random } from '../plan'

export const TABLE_SCREENS = { table: '.table-order', tables: '.tables-foot', order: '.sale-frame' }

/** Gives what adds one more to the documents: a free one, or one with a copy of an order that is being served. */
export function ownTables(documents: StoredDocument[], random: Random): (isOccupied: boolean) => TableDocument {
  const withId = (id: string) => documents.find(({ _id }) => _id === id)!
  const models = ofType<TableDocument>(documents, 'table').flatMap(({ orders }) => orders)
  const counter = withId('counter_kot') as StoredDocument & { last: number }

  function copyOf(kot: Kot, table_no: string): Kot {
    const sale_id = ++counter.last
    const lines = { ...withId(kotId(kot.sale_id)), _id: kotId(sale_id), table_no, order_no: 1 }
    documents.push(lines)
    return { ...kot, sale_id }
  }

  return isOccupied => {
    const table = newTable(`T${documents.length}`)
    if (isOccupied) {
      const order = oneOf(models, random)
      const Kots = order.Kots.map(kot => copyOf(kot, table.table_no))
      table.orders.push({ ...order, order_no: ++table.lastOrderNo, Kots })
    }
    documents.push(table)
    return table
  }
}

export const kotsOf = ({ orders }: TableDocument): Kot[] => orders.flatMap(({ Kots }) => Kots)

export const tableNow = ({ after }: Books, { _id }: TableDocument) =>
  after.find(document => document._id === _id) as TableDocument

export async function openTable({ page }: Hands, { table_no }: TableDocument): Promise<void> {
  await page.getByPlaceholder('Search Table').fill(table_no)
  await page.getByPlaceholder('Search Table').press('Enter')
}

/** The window or the order of the job before may still be open. */
export const isShown = async ({ page }: Hands, text: string): Promise<boolean> =>
  page.locator('strong', { hasText: new RegExp(`^${text}\\b`) }).isVisible()
