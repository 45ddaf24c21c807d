/** What a customer bought, or what a supplier delivered, and what of it is still due. */
import type { TransDoc } from '../transactions/documents/transDoc'
import type { DateRange } from '../common/screenKit'
import type { PopupKit } from '../common/screenKit/popupKit'

export interface TradeRow {
  id: number
  time: number
  /** Below 0 for a return. */
  total: number
  /** Nothing can be due on a return. */
  due?: number
  /** The number of lines, not of units. */
  lines: number
  comment?: string
}

export interface HistoryQuery {
  start_date: Date
  end_date: Date
  /** "all", "returns", or the name of the trade: "sales", "purchases". */
  sale_type: string
  personId: number
}

export interface TradeHistoryKit {
  /** Of the person in the form; nothing while they are being read. */
  history?: TradeRow[]
  /** Reads the transactions of the days in `tempDate`. The query asked for last is shown. */
  getSalesData(type: string): Promise<void>
}

export interface TradeReader {
  documents(query: HistoryQuery): Promise<TransDoc[]>
  /** What is still due of the person's bills, by their numbers: a bill itself does not know of its returns. */
  dues(personId: number): Promise<Map<number, number>>
}

interface Host extends TradeHistoryKit, Pick<PopupKit, 'handleError'> {
  tempDate?: DateRange
  ElementStruct?: { person_id?: number | '' }
}

export function installTradeHistory(screen: Partial<Host> & Pick<Host, 'handleError'>, read: TradeReader): void {
  let latest = 0

  screen.getSalesData = async type => {
    const query = ++latest
    const { person_id } = screen.ElementStruct ?? {}
    screen.history = undefined
    if (!person_id || !screen.tempDate) return
    const { startDate, endDate } = screen.tempDate
    try {
      const asked = { start_date: startDate, end_date: endDate, sale_type: type, personId: person_id }
      const [documents, dues] = await Promise.all([read.documents(asked), read.dues(person_id)])
      if (query === latest) screen.history = documents.map(document => historyRow(document, dues))
    } catch (error) {
      if (query !== latest) return
      screen.history = []
      screen.handleError(error)
    }
  }
}

function historyRow(document: TransDoc, dues: Map<number, number>): TradeRow {
  if ('info' in document) {
    const { id, info, items } = document
    return { id, time: info.time, ...commonFields(info, items), total: -info.total }
  }
  if ('sales_info' in document) {
    const { sale_id: id, sales_info: info, sale_items } = document
    return { id, time: info.sale_time, due: dues.get(id) ?? 0, ...commonFields(info, sale_items) }
  }
  const { receiving_id: id, receivings_info: info, receiving_items } = document
  return { id, time: info.receiving_time, due: dues.get(id) ?? 0, ...commonFields(info, receiving_items) }
}

const commonFields = ({ total, comment }: Pick<TradeRow, 'total' | 'comment'>, items: readonly unknown[]) => ({
  total,
  comment,
  lines: items.length
})

export interface TradeTotals {
  count: number
  lines: number
  total: number
  due: number
}

export function totalsOf(rows: readonly TradeRow[]): TradeTotals {
  const sum = (amount: (row: TradeRow) => number) => rows.reduce((total, row) => total + amount(row), 0)
  return {
    count: rows.length,
    lines: sum(({ lines }) => lines),
    total: sum(({ total }) => total),
    due: sum(({ due = 0 }) => due)
  }
}
