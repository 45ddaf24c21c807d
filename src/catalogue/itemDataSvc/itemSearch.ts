/**
 * Finds the items that a screen shows, a page at a time. All screens share one page, which
 * follows the shop: new items, prices and stock appear on it by themselves.
 */
import { shallowReactive, shallowRef } from 'vue'
import type { Services } from '../../core/services'
import { linesPerPage } from '../../common/paging/pagingView'
import type { ItemType } from '../itemDocuments'
import type { ItemCollection, ListedItem } from '../itemRecords'
import { itemMatcher, type ItemCriteria } from './itemMatcher'
import { excludedType, isBarcodeStrict, isItSubCategoryView } from './screenRules'
import { firstWordOf, waysToHaveCode, withoutZeros } from './searchText'
import type { TextBlocks } from './textBlocks'

type Id = number | string

export interface PageRequest {
  /** Number of items to pass over. */
  skip?: number
  /** The shop's lines per page unless given. */
  limit?: number
}

export interface CategoryPageRequest extends PageRequest {
  category: Id
  subCategory?: Id
  type?: ItemType
}

export interface TextSearchRequest extends PageRequest {
  searchStr: string
  /** Only in this category. */
  cId?: Id
  subCatId?: Id
  type?: ItemType
}

export interface ItemSearch {
  /** The page that was asked for last: one reactive array for all screens, refilled in place. */
  readonly itemsCollection: readonly ListedItem[]
  /** Puts the first items of the shop on the page, and gives it. */
  getAllItems(): readonly ListedItem[]
  loadMoreItems(request: PageRequest): void
  /** Where sub-categories have lists of their own, a category without one lists only the items outside of them. */
  loadMoreCategoryItems(request: CategoryPageRequest): void
  /** By name, barcode and item code at once. */
  findByAll(request: TextSearchRequest): void
  /**
   * Only what has this barcode, or else this item code, or else this barcode with other zeros in front, which strict
   * matching leaves out. Where nothing has, it gives false.
   */
  findByCode(code: string, request: PageRequest & Pick<TextSearchRequest, 'type'>): boolean
  /** Shows another page of the same search or listing. */
  turnToPage(page: PageRequest): void
  /** How many items the last search or listing has, on all its pages. */
  getSearchResultLength(): number
}

type Wanted = Omit<ItemCriteria, 'isBarcodeStrict' | 'excludedType' | 'listsOnlyRecipes'>

export function itemSearch(
  services: Services,
  items: ItemCollection,
  texts: TextBlocks
): ItemSearch & { repeatSearch(): void } {
  const { appState } = services
  const page = shallowReactive<ListedItem[]>([])
  const count = shallowRef<() => number>(() => 0)
  let matches: (item: ListedItem) => boolean = () => false
  let word = ''
  let shown: Required<PageRequest> = { skip: 0, limit: 0 }

  function* matching(list: readonly ListedItem[]): Generator<ListedItem> {
    for (let next = texts.skipTo(word, 0); next < list.length; next = texts.skipTo(word, next + 1))
      if (matches(list[next])) yield list[next]
  }

  function repeatSearch(): void {
    const found = pageOf(matching(items.list), shown)
    page.splice(0, page.length, ...found.page)
    count.value = found.count
  }

  function turnToPage({ skip = 0, limit = linesPerPage(services) }: PageRequest): void {
    shown = { skip, limit }
    repeatSearch()
  }

  function show(wanted: Wanted, request: PageRequest): void {
    word = firstWordOf(wanted.text)
    matches = itemMatcher({
      ...wanted,
      isBarcodeStrict: isBarcodeStrict(services),
      excludedType: excludedType(services),
      listsOnlyRecipes: appState.currentState === 'app.createProdPlan'
    })
    turnToPage(request)
  }

  return {
    itemsCollection: page,
    getAllItems() {
      show({ text: '' }, {})
      return page
    },
    loadMoreItems: request => show({ text: '' }, request),
    loadMoreCategoryItems({ category, subCategory, type, ...request }) {
      const hasSubCategory = isItSubCategoryView(services) ? Boolean(subCategory) : undefined
      show({ text: '', category, subCategory, hasSubCategory, type }, request)
    },
    findByAll: ({ searchStr, cId, subCatId, type, ...request }) =>
      show({ text: searchStr.trim(), category: cId, subCategory: subCatId, type }, request),
    findByCode: (code, { type, ...request }) =>
      waysToHaveCode(isBarcodeStrict(services)).some(hasCode => {
        show({ text: withoutZeros(code), type, isMeant: item => hasCode(item, code) }, request)
        return page.length > 0
      }),
    turnToPage,
    getSearchResultLength: () => count.value(),
    repeatSearch
  }
}

/** Stops when the page is full. The rest is counted when somebody asks: after a scan nobody does. */
function pageOf(found: Iterator<ListedItem>, { skip, limit }: Required<PageRequest>) {
  const page: ListedItem[] = []
  let total = 0
  while (total < skip + limit) {
    const next = found.next()
    if (next.done) break
    if (total++ >= skip) page.push(next.value)
  }
  function count(): number {
    while (!found.next().done) total++
    return total
  }
  return { page, count }
}
