/** What a customer bought, or what a supplier delivered, and what of it is still due. */
import type { TransDoc } from '../transactions/documents/transDoc'
import type { DateRange } from '../common/screenKit'
import type { PopupKit } from '../common/screenKit/popupKit'

export interface TradeRow {
  id: number
  time: number
  total: number
  /** Nothing can be due on a return. */
  due?: number
  /** Lines, not units. */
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

interface Host extends TradeHistoryKit, Pick<PopupKit, 'handleError'> {
  tempDate?: DateRange
  ElementStruct?: { person_id?: number | '' }
}

export function installTradeHistory(
  screen: Partial<Host> & Pick<Host, 'handleError'>,
  read: (query: HistoryQuery) => Promise<TransDoc[]>
): void {
  let latest = 0

  screen.getSalesData = async type => {
    const query = ++latest
    const { person_id } = screen.ElementStruct ?? {}
    screen.history = undefined
    if (!person_id || !screen.tempDate) return
    const { startDate, endDate } = screen.tempDate
    try {
      const documents = await read({ start_date: startDate, end_date: endDate, sale_type: type, personId: person_id })
      if (query === latest) screen.history = documents.map(historyRow)
    } catch (error) {
      if (query !== latest) return
      screen.history = []
      screen.handleError(error)
    }
  }
}

export function historyRow(document: TransDoc): TradeRow {
  if ('info' in document) {
    const { id, info, items } = document
    return { id, time: info.time, ...commonFields(info, items) }
  }
  if ('sales_info' in document) {
    const { sale_id: id, sales_info: info, sale_items } = document
    return { id, time: info.sale_time, due: info.pending_amount, ...commonFields(info, sale_items) }
  }
  const { receiving_id: id, receivings_info: info, receiving_items } = document
  return { id, time: info.receiving_time, due: info.pending_amount, ...commonFields(info, receiving_items) }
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

/** A return adds its amount. */
export function totalsOf(rows: readonly TradeRow[]): TradeTotals {
  const sum = (amount: (row: TradeRow) => number) => rows.reduce((total, row) => total + amount(row), 0)
  return {
    count: rows.length,
    lines: sum(({ lines }) => lines),
    total: sum(({ total }) => total),
    due: sum(({ due = 0 }) => due)
  }
}
