import { describe, expect, it } from 'vitest'
import { createTestServices } from '../../../test/harness/testServices'
import type { ItemPagesScreen } from './pagingView'
import type { NumberedPagesScreen } from './pagingViewRep'

const ENTER_KEY = 13

function numberedPages(rows: number): NumberedPagesScreen {
  const screen = { rData: Array(rows).fill('row'), searchText: { searchObj: {} } } as unknown as NumberedPagesScreen
  createTestServices().COMMONFUNC.pagingViewRep(screen)
  return screen
}

describe('numbered pages', () => {
  it.each([
    [35, 0, [0, 1, 2, 3]],
    [250, 0, [0, 1, 2, 3, 4, 5, 6, 7, 8, 9]],
    [250, 8, [8, 9, 10, 11, 12, 13, 14, 15, 16, 17]],
    [250, 20, [15, 16, 17, 18, 19, 20, 21, 22, 23, 24]],
    [0, 0, []]
  ])('of %i rows, on page index %i, link to %j', (rows, currentPage, pages) => {
    const screen = numberedPages(rows)
    screen.currentPage = currentPage
    expect(screen.range()).toEqual(pages)
  })

  it.each([
    ['4', ENTER_KEY, 3, false],
    ['5', ENTER_KEY, 0, true],
    ['0', ENTER_KEY, 0, true],
    ['', ENTER_KEY, 0, true],
    ['1.5', ENTER_KEY, 0, true],
    ['4', 52, 0, undefined]
  ])('of 35 rows, with "%s" typed and key %i, stand on index %i', (typed, key, page, isMissing) => {
    const screen = numberedPages(35)
    screen.setPageNo(key, typed)
    expect(screen).toMatchObject({ currentPage: page })
    expect(screen.NoPage).toBe(isMissing)
  })

  it('end at the last one, and begin anew with other page lengths', () => {
    const screen = numberedPages(35)
    screen.setPage(3)
    screen.PaginationNextPage()
    expect([screen.currentPage, screen.DisableNextPage(), screen.DisablePrevPage()]).toEqual([3, 'disabled', ''])
    screen.selectRowNos('2')
    expect([screen.currentPage, screen.itemsPerPage, screen.pageCount()]).toEqual([0, 50, 0])
  })
})

describe('pages of items', () => {
  const itemScreen = (showCategories: boolean) => {
    const screen = { showCategories, itemsList: Array(60).fill('item') } as unknown as ItemPagesScreen
    createTestServices().COMMONFUNC.pagingView(screen, { getItemsCount: record => void (record.count = 60) })
    return screen
  }

  it.each([
    [undefined, false, 3],
    [0, false, 3],
    [26, false, 2],
    [26, true, 2],
    [0, true, 0]
  ])('for a count of %s (category tiles: %s) are %i', (count, showCategories, pages) => {
    expect(itemScreen(showCategories).numberOfPages(count)).toBe(pages)
  })

  it('stop at both ends', () => {
    const screen = itemScreen(false)
    expect(screen.previousPage()).toBe(false)
    screen.nextPage()
    screen.nextPage()
    expect(screen.nextPage()).toBe(false)
    expect(screen.currentPage).toBe(2)
  })
})
