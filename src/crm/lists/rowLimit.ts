export const ROWS_A_LOAD = 30

export interface RowLimit {
  rowLimit: number
  loadMore(): void
}

export function installRowLimit(screen: RowLimit): void {
  screen.rowLimit = ROWS_A_LOAD
  screen.loadMore = () => void (screen.rowLimit += ROWS_A_LOAD)
}
