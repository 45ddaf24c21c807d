/** Numbered pages of a list in memory, for the row "Report/numericPaginationRow". */

export const ROWS_PER_PAGE = [
  { choice: '', rows: 10 },
  { choice: '1', rows: 25 },
  { choice: '2', rows: 50 },
  { choice: '3', rows: 100 }
]
const MOST_PAGE_LINKS = 10
const ENTER_KEY = 13

export interface NumberedPages {
  itemsPerPage: number
  /** From 0, as all page indexes here. */
  currentPage: number
  /** Index of the last page, as last computed. */
  totalPageCountInPagination: number
  /** Highest index of the last `range`. */
  currentMaxRange: number
  /** Tells that the typed page, `PageNo`, does not exist. */
  NoPage?: boolean
  PageNo?: number | string

  /** Index of the last page; -1 for an empty list. */
  pageCount(): number
  /** The pages to offer links for. */
  range(): number[]
  /** @unused */
  prevPage(): void
  /** @unused */
  PaginationNextPage(): void
  /** @unused */
  DisablePrevPage(): 'disabled' | ''
  /** @unused */
  DisableNextPage(): 'disabled' | ''
  setPage(page: number): void
  /** @unused Goes to the typed page, which counts from 1, at the Enter key. */
  setPageNo(keyCode: number, page: number | string): void
  /** @unused */
  selectRowNos(choice: string): void
}

export interface NumberedPagesScreen extends NumberedPages {
  rData?: readonly unknown[]
  searchText: { searchObj: { pageNumber?: number | string } }
}

export function pagingViewRep(partial: Partial<NumberedPagesScreen>): void {
  const screen = partial as NumberedPagesScreen

  const lastPage = () => (screen.totalPageCountInPagination = screen.pageCount())

  function clearTyped(): void {
    screen.NoPage = false
    screen.searchText.searchObj.pageNumber = ''
  }

  const members: NumberedPages = {
    itemsPerPage: 10,
    currentPage: 0,
    totalPageCountInPagination: 0,
    currentMaxRange: 0,

    pageCount: () => Math.ceil((screen.rData?.length ?? 0) / screen.itemsPerPage) - 1,
    range() {
      const last = lastPage()
      const first = Math.max(0, Math.min(screen.currentPage, last - MOST_PAGE_LINKS + 1))
      const pages = Array.from(
        { length: Math.min(MOST_PAGE_LINKS, last + 1 - first) },
        (_, position) => first + position
      )
      screen.currentMaxRange = pages.at(-1) ?? 0
      return pages
    },
    prevPage() {
      clearTyped()
      if (screen.currentPage > 0) screen.currentPage--
    },
    PaginationNextPage() {
      clearTyped()
      if (screen.currentPage < lastPage()) screen.currentPage++
    },
    DisablePrevPage: () => (screen.currentPage === 0 ? 'disabled' : ''),
    DisableNextPage: () => (screen.currentPage === lastPage() ? 'disabled' : ''),
    setPage(page) {
      clearTyped()
      screen.currentPage = page
    },
    setPageNo(keyCode, page) {
      if (keyCode !== ENTER_KEY) return
      const index = Number(page) - 1
      const isThere = Number.isInteger(index) && index >= 0 && index <= lastPage()
      if (isThere) screen.setPage(index)
      screen.NoPage = !isThere
      screen.PageNo = isThere ? undefined : page
    },
    selectRowNos(chosen) {
      clearTyped()
      const rows = ROWS_PER_PAGE.find(({ choice }) => choice === chosen)?.rows
      if (rows) Object.assign(screen, { itemsPerPage: rows, currentPage: 0 })
    }
  }
  Object.assign(screen, members)
}
