import { effectScope, reactive } from 'vue'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { catalogueWith, itemDocument } from '../../../test/harness/smallCatalogue'
import type { ItemPickingHost } from './itemsSearchPagination'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

/** 520 items "Milk" in category 1 and 2 by turns, and one "Bread". */
function itemScreen() {
  const milk = Array.from({ length: 520 }, (_, number) =>
    itemDocument(number + 1, { name: 'Milk', categoryId: 1 + (number % 2) })
  )
  const { services } = catalogueWith(...milk, itemDocument(900, { name: 'Bread' }))
  const { COMMONFUNC, itemDataSvc, categoryRegistry, itemsSearchPagination } = services
  const screen = reactive({}) as ItemPickingHost
  const visit = effectScope()
  visit.run(() => {
    itemsSearchPagination.handleSearch(screen)
    itemsSearchPagination.handlePagination(screen)
    COMMONFUNC.pagingView(screen, categoryRegistry)
  })
  screen.pageSize = 30
  itemDataSvc.loadMoreItems({ limit: 30 })
  return { screen, visit, services, listed: () => itemDataSvc.itemsCollection.map(({ id }) => id) }
}

it('searches once, when the typing pauses, and not for a text that is listed already', () => {
  const { screen, services, listed } = itemScreen()
  const search = vi.spyOn(services.itemDataSvc, 'findByAll')
  for (const text of ['b', 'br', 'bread']) {
    screen.searchItem(text)
    vi.advanceTimersByTime(299)
  }
  expect(search).not.toHaveBeenCalled()
  vi.advanceTimersByTime(1)
  expect([listed(), screen.numberOfSearchResults]).toEqual([[900], 1])
  screen.searchItem('bread ')
  vi.advanceTimersByTime(1000)
  expect(search).toHaveBeenCalledTimes(1)
})

it('shows every match of a common word on its pages, and stops at both ends', () => {
  const { screen, listed } = itemScreen()
  screen.searchItemNow('milk')
  const pages = [listed()]
  screen.goToPrevPage()
  for (let turn = 1; turn < 25; turn++) {
    screen.loadNextItems()
    if (screen.currentPage === turn) pages.push(listed())
  }
  for (const page of [3, 0, 19]) screen.jumpToPage(page)
  expect([screen.currentPage, listed()]).toEqual([2, pages[2]])
  expect([pages.length, screen.getTheNumberOfPages(), pages.flat()]).toEqual([
    18,
    18,
    Array.from({ length: 520 }, (_, number) => number + 1)
  ])
})

it('searches the open category unless told otherwise, also for the next page', () => {
  const { screen, listed } = itemScreen()
  screen.selectedCategoryId = 2
  screen.searchItemNow('milk')
  expect(listed().slice(0, 2)).toEqual([2, 4])
  screen.searchItemNow('milk', true)
  screen.loadNextItems()
  expect(listed().slice(0, 2)).toEqual([31, 32])
})

it('hands a scan over at once, with what it found on the page', () => {
  const { screen, listed } = itemScreen()
  const seen: number[][] = []
  screen.enterPressed = () => seen.push(listed())
  screen.searchItem('bread')
  screen.searchItemNow('bread')
  screen.searchItemNow('')
  expect(seen).toEqual([[900]])
})

it.each([
  ['all items', {}, [1, 2]],
  ['the open category', { selectedCategoryId: 2 }, [2, 4]],
  ['the open sub-category', { selectedCategoryId: 2, selected_subCat: 7 }, []]
])('lists %s again when the box is emptied', (_what, open, ids) => {
  const { screen, listed } = itemScreen()
  screen.searchItemNow('bread')
  Object.assign(screen, open)
  screen.searchItem('')
  vi.advanceTimersByTime(300)
  expect([listed().slice(0, 2), screen.numberOfSearchResults]).toEqual([ids, ''])
})

it('drops a search that was still waiting when the screen is left', () => {
  const { screen, visit, listed } = itemScreen()
  screen.searchItem('bread')
  visit.stop()
  vi.advanceTimersByTime(1000)
  expect(listed()).toHaveLength(30)
})
