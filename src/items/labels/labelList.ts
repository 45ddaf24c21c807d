/**
 * The list from which many labels are printed: a row for each batch of the page of items, and the
 * ticked rows, which keep their changes from page to page.
 */
import { reactive, toRaw, watch } from 'vue'
import type { Services } from '../../core/services'
import type { ItemPickingHost } from '../../catalogue/itemsSearchPagination/itemsSearchPagination'
import type { CommonValidationKit } from '../../common/screenKit'
import { askedFields, type LabelField, type ListedLabel } from './labelRows'
import { labelsOfPage, labelsOfPurchase, tickCatalogue, type PurchasedBatch } from './readLabels'

/**
 * `installLabelList` puts these members on the screen itself, so the template and the other kits
 * reach them there. The readonly ones are worked out anew at each read.
 */
export interface LabelListKit {
  toAskParams: LabelField[]
  showMultiBarPrint: boolean
  /** The rows on show: those of the page, or a page of the ticked ones. */
  readonly show: { BarcodeData: ListedLabel[] }
  curSearchItemsArr: ListedLabel[]
  /** In the order of ticking. */
  readonly selectedItemsArr: ListedLabel[]
  /** False once the whole catalogue is ticked. */
  bSelectAllButton: boolean
  bSelectedItemsView: boolean
  /** The tick of the whole page. */
  selected: { BarcodeData?: boolean }
  searchBarcode: { item?: string }
  ParticularPage?: number
  /**
   * At least 1 in the ticked view, even when nothing is ticked.
   */
  labelPageCount(): number

  /**
   * With `purchased`, the list holds those lines on a single page; without it, it follows the
   * pages of the item search.
   */
  openListOfBarCode(purchased?: readonly PurchasedBatch[]): Promise<void>
  openLabelsOfPurchase(receivingId: number | string): Promise<void>
  backToItemScreen(): void
  getBarcodeParamByItem(): Promise<void>
  /** After the row's tick has changed. */
  toggleRowSelect(row: ListedLabel): void
  toggleAll(): void
  toggleAllItems(selects: boolean): Promise<void>
  showSelectedItems(): void
  resetRow(row: ListedLabel): Promise<void>
  searchItemForBarCode(): void
  handleNextInBulkPrint(): void
  handlePreviousInBulkPrint(): void
  /** The first page is 1. */
  handleJumpPageINBulkPrint(page: number | undefined): void
}

/** The list needs the item search and its pager on the screen. */
export interface LabelListHost extends CommonValidationKit, ItemPickingHost, LabelListKit {}

export function installLabelList(screen: LabelListHost, services: Services): void {
  const { appState, itemDataSvc, loadingOverlay, loggerSvc } = services
  // A Map keeps the order of insertion, which gives the order of ticking. `page` counts from 0.
  const selection = reactive({ byStockKey: new Map<string, ListedLabel>(), page: 0 })
  let purchase: readonly PurchasedBatch[] | undefined
  let lastBuild = 0

  // `currentPage` counts from 0: with 10 items a page, `currentPage` 2 starts the numbers at 21.
  const pageRows = () =>
    purchase ? labelsOfPurchase(services, purchase) : labelsOfPage(services, screen.currentPage * screen.pageSize + 1)

  // A ticked row is one record for both views, so what is typed in one shows in the other.
  const asTicked = (row: ListedLabel) => selection.byStockKey.get(row.stockKey) ?? row
  const untick = () => {
    for (const row of screen.curSearchItemsArr) row.isChecked = false
    selection.byStockKey = new Map()
    screen.selected = {}
  }

  // On `page` 1 with 10 to a page, this cuts out the 11th to 20th ticked rows. `selectedItemsArr`
  // gives raw records; `asTicked` swaps them for reactive ones, so that typing in them is noticed.
  function shownRows(): ListedLabel[] {
    if (!screen.bSelectedItemsView) return screen.curSearchItemsArr
    const first = selection.page * screen.pageSize
    return screen.selectedItemsArr.slice(first, first + screen.pageSize).map(asTicked)
  }

  // `page` counts from 1 here. Numbers such as 0, 1.5 or one past the last page are ignored.
  function goToPage(page: number): void {
    if (page < 1 || page > screen.labelPageCount() || !Number.isInteger(page)) return
    screen.ParticularPage = undefined
    // `currentPage` is set along with `selection.page` because next and previous count from it in
    // both views.
    if (screen.bSelectedItemsView) screen.currentPage = selection.page = page - 1
    else if (!purchase) screen.jumpToPage(page)
  }

  const isSearching = () => Boolean(screen.searchBarcode.item) && !screen.bSelectedItemsView

  // Only another page builds the rows anew: a sale at another till must not undo what was typed.
  watch(
    () => screen.showMultiBarPrint && !purchase && itemDataSvc.itemsCollection.map(({ id }) => id).join(),
    (page, before) => page !== false && before !== false && before !== undefined && screen.getBarcodeParamByItem()
  )

  const members: LabelListKit = {
    toAskParams: askedFields(appState.mergedConfigurationsData?.barcode),
    showMultiBarPrint: false,
    get show() {
      return { BarcodeData: shownRows() }
    },
    curSearchItemsArr: [],
    // Reading `size` through the reactive map makes the screen follow ticks. The values come from
    // the raw map, which spares a proxy for each of thousands of rows.
    get selectedItemsArr() {
      return selection.byStockKey.size ? [...toRaw(selection.byStockKey).values()] : []
    },
    bSelectAllButton: true,
    bSelectedItemsView: false,
    selected: {},
    searchBarcode: {},
    labelPageCount() {
      if (screen.bSelectedItemsView) return Math.max(1, Math.ceil(selection.byStockKey.size / screen.pageSize))
      return purchase ? 1 : screen.getTheNumberOfPages()
    },

    async openListOfBarCode(purchased) {
      // `askedFields` gives the serial number in any case, so a length of 1 means that the design
      // offers nothing to fill in.
      if (screen.toAskParams.length === 1) return screen.showErrorPopUp('Barcode settings are not configured.')
      purchase = purchased
      // Has to come before the rows are built: `asTicked` would otherwise bring back the old
      // records with their typed texts.
      untick()
      Object.assign(screen, { bSelectAllButton: true, bSelectedItemsView: false, searchBarcode: {} })
      Object.assign(screen, { selectedCategoryId: '', selected_subCat: undefined, showMultiBarPrint: true })
      screen.clearSearch()
      await screen.getBarcodeParamByItem()
    },
    async openLabelsOfPurchase(receivingId) {
      try {
        // An empty answer makes this destructuring throw, so it ends in the same message as a
        // failed read.
        const [{ receiving_items }] = await services.salesReturnsHelperSvc.getPurchaseDetails(receivingId)
        await screen.openListOfBarCode(receiving_items.map(line => ({ ...line, _id: `item_${line.item_id}` })))
      } catch (error) {
        loggerSvc.error(error)
        screen.showErrorPopUp(`The purchase ${receivingId} could not be read.`)
      }
    },
    // The ticks stay until the list is opened again.
    backToItemScreen: () => void (screen.showMultiBarPrint = false),
    async getBarcodeParamByItem() {
      // Reads may overlap. If build 1 ends after build 2 has begun, its number no longer equals
      // `lastBuild` and its rows are dropped.
      const build = ++lastBuild
      const rows = await pageRows().catch(screen.handleError)
      if (build !== lastBuild) return
      // A row that is ticked already keeps its record and typed texts; it takes only the number
      // from the fresh one.
      screen.curSearchItemsArr = (rows ?? []).map(row => Object.assign(asTicked(row), { sn: row.sn }))
      screen.selected = {}
    },
    // Setting a key that is there already keeps its place; unticking and ticking again moves the
    // row to the end.
    toggleRowSelect(row) {
      if (row.isChecked) selection.byStockKey.set(row.stockKey, row)
      else selection.byStockKey.delete(row.stockKey)
    },
    // Touches only the current page; ticks on other pages stay.
    toggleAll() {
      for (const row of screen.curSearchItemsArr) {
        row.isChecked = Boolean(screen.selected.BarcodeData)
        screen.toggleRowSelect(row)
      }
    },
    async toggleAllItems(selects) {
      Object.assign(screen, { searchBarcode: {}, bSelectAllButton: !selects })
      untick()
      // `showSelectedItems` switches between the views, so it is called only while the ticked view
      // is open, to leave it.
      if (!selects) return void (screen.bSelectedItemsView && screen.showSelectedItems())
      const ticked = new Map<string, ListedLabel>()
      await loadingOverlay
        .during('Selecting all items...', () => tickCatalogue(services, ticked))
        .catch(screen.handleError)
      // The rows on show stay the same records: for others, every field of the page would be drawn again.
      for (const row of screen.curSearchItemsArr.filter(({ stockKey }) => ticked.has(stockKey)))
        ticked.set(row.stockKey, toRaw(Object.assign(row, ticked.get(row.stockKey))))
      // Set once, after the whole catalogue is gathered, so the screen redraws once and not for
      // each row.
      selection.byStockKey = ticked
    },
    // Both views share `currentPage`, so each switch starts again at the first page.
    showSelectedItems() {
      screen.bSelectedItemsView = !screen.bSelectedItemsView
      selection.page = 0
      screen.jumpToPage(1)
    },
    async resetRow(row) {
      row.isChecked = false
      screen.toggleRowSelect(row)
      const fresh = (await pageRows().catch(screen.handleError))?.find(({ stockKey }) => stockKey === row.stockKey)
      // Looked up after the read, as the page may have changed meanwhile. A row that is not on the
      // current page is just unticked.
      const position = screen.curSearchItemsArr.findIndex(({ stockKey }) => stockKey === row.stockKey)
      if (fresh && position >= 0) screen.curSearchItemsArr[position] = { ...fresh, sn: row.sn }
    },
    searchItemForBarCode: () => void (screen.bSelectedItemsView && goToPage(1)),
    // On the third page `currentPage` is 2, so next asks for page 4 and previous for page 2.
    handleNextInBulkPrint: () => void (isSearching() || goToPage(screen.currentPage + 2)),
    handlePreviousInBulkPrint: () => void (isSearching() || goToPage(screen.currentPage)),
    handleJumpPageINBulkPrint: (page = 0) => goToPage(page)
  }
  // `Object.assign` would copy the present values of the two getters, which have to stay getters.
  Object.defineProperties(screen, Object.getOwnPropertyDescriptors(members))
}
