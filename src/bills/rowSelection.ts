/**
 * The rows of a list of stored transactions that the next action is meant for. No list has such ticks, so nothing is
 * ever selected.
 */
import type { ReportKitScreen } from './reportKit'

/** Of a detailed report: sales have the first two, purchases the others. */
export interface SelectableRow {
  _id?: string
  sale_id?: string
  recId?: string
  id?: number | string
}

/** Document id to what a question calls it: a sale's number, a purchase's place in the list. */
type Names = Record<string, string | number | undefined>

export interface RowSelection {
  /** The screen's own: the rows that it lists, and what they are ("purchases", or else sales). */
  rData?: SelectableRow[]
  summaryRpt?: { selectedRpt?: string }

  saleIdsArray: string[]
  salesIdsWithIndex: Names
  selectAll: boolean

  /** Without a row's id it selects all rows, or none. */
  checkThisRow(
    isChecked: boolean,
    rowId?: string,
    place?: number,
    row?: SelectableRow,
    type?: string,
    isAll?: boolean
  ): void
  /** @unused Asks about the selection; without one about `id`, in the words of `message`. */
  showActionConfirmationPopup(
    id: string,
    place: number,
    message: string,
    title: string,
    onYes: (ids: string[], names: Names | number) => unknown
  ): Promise<void>
  /** "REC 12" and 12 give "receiving_12". */
  formPurchaseId(displayId: string, number: number | string): number | string
  /** @unused */
  rearrangeIndexes<Row extends { rIndex?: number }>(rows: Row[]): Row[]
}

const PURCHASE_TYPES: Record<string, string | undefined> = { 'REC ': 'receiving', RECR: 'receivingReturn' }
const KIND_LENGTH = 4

export function installRowSelection(screen: ReportKitScreen): void {
  function select(id: string, name: Names[string]): void {
    screen.saleIdsArray.push(id)
    screen.salesIdsWithIndex[id] = name
  }

  function toggle(isChecked: boolean, id: string, name: Names[string]): void {
    if (isChecked && !screen.saleIdsArray.includes(id)) return select(id, name)
    screen.saleIdsArray = screen.saleIdsArray.filter(selected => selected !== id)
    delete screen.salesIdsWithIndex[id]
  }

  function selectEveryRow(place?: number): void {
    for (const { _id = '', sale_id, recId = '', id = '' } of screen.rData ?? []) {
      if (screen.summaryRpt?.selectedRpt === 'purchases') select(String(screen.formPurchaseId(recId, id)), place)
      else select(_id, sale_id)
    }
  }

  function question(message: string, isPurchase: boolean): string {
    const ids = screen.saleIdsArray
    if (ids.length === 0) return message
    if (screen.selectAll) return 'Are you sure you want to delete all sales.'
    if (ids.length > 1) return `Confirm delete ${ids.length} ${isPurchase ? 'purchase' : 'sales'}`
    return `Confirm delete ${isPurchase ? 'purchase id' : ''}${screen.salesIdsWithIndex[ids[0]]}`
  }

  const members: RowSelection = {
    saleIdsArray: [],
    salesIdsWithIndex: {},
    selectAll: false,

    checkThisRow(isChecked, rowId, place, row, type, isAll = false) {
      screen.selectAll = isAll
      if (!rowId) {
        // Also before all are selected: a row that was ticked already must not be there twice.
        Object.assign(screen, { saleIdsArray: [], salesIdsWithIndex: {} })
        if (isAll) selectEveryRow(place)
      } else if (type === 'purchases') {
        toggle(isChecked, String(screen.formPurchaseId(rowId, rowId.slice(KIND_LENGTH).trim())), place)
      } else toggle(isChecked, row?._id ?? rowId, row?.sale_id)
    },
    async showActionConfirmationPopup(id, place, message, title, onYes) {
      if (!(await screen.confirmLoss(question(message, title === 'Delete Purchase'), title))) return
      if (screen.saleIdsArray.length) onYes(screen.saleIdsArray, screen.salesIdsWithIndex)
      else onYes([id], place)
    },
    formPurchaseId(displayId, number) {
      const type = PURCHASE_TYPES[displayId.slice(0, KIND_LENGTH)]
      return type ? `${type}_${number}` : number
    },
    rearrangeIndexes(rows) {
      rows.forEach((row, place) => (row.rIndex = place))
      return rows
    }
  }
  Object.assign(screen, members)
}
