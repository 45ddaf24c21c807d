/** What a customer bought, or what a supplier delivered, and what of it is still due. */
import type { DateRange } from '../screenKit'
import type { PopupKit } from '../screenKit/popupKit'

type Amount = number | string

interface TradeHeader {
  sale_time?: number
  receiving_time?: number
  time?: number
  total?: Amount
  pending_amount?: Amount
  comment?: string
}

/** A stored sale, purchase or return of either, as far as a history needs it. */
export interface TradeDocument {
  sale_id?: Amount
  receiving_id?: Amount
  id?: Amount
  sales_info?: TradeHeader
  receivings_info?: TradeHeader
  info?: TradeHeader
  sale_items?: unknown[]
  receiving_items?: unknown[]
  items?: unknown[]
}

export interface TradeRow {
  id: string
  time?: number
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

export function installTradeHistory(screen: Partial<Host> & Pick<Host, 'handleError'>, read: (query: HistoryQuery) => Promise<TradeDocument[]>): void {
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

export function historyRow(document: TradeDocument): TradeRow {
  const { sale_id, receiving_id, id, info } = document
  const header = document.sales_info ?? document.receivings_info ?? info ?? {}
  return {
    id: String(sale_id ?? receiving_id ?? id ?? ''),
    time: header.sale_time ?? header.receiving_time ?? header.time,
    total: Number(header.total ?? 0),
    due: info ? undefined : Number(header.pending_amount ?? 0),
    lines: (document.sale_items ?? document.receiving_items ?? document.items ?? []).length,
    comment: header.comment
  }
}

export interface TradeTotals {
  count: number
  lines: number
  total: number
  due: number
}

/** A return adds its amount. */
export function totalsOf(rows: readonly TradeRow[]): TradeTotals {
  const sum = (amount: (row: TradeRow) => number) => rows.reduce((total, row) => total + amount(row), 0)
  return { count: rows.length, lines: sum(({ lines }) => lines), total: sum(({ total }) => total), due: sum(({ due = 0 }) => due) }
}
