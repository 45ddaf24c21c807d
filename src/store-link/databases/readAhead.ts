/** Gets the part that is done, from 0 to 1. */
export type OnProgress = (done: number) => void

/** With only one, the database waits for the device while that uses a page. */
const PAGES_AHEAD = 2

/** Reads what a long list names, a page at a time. The next pages are read while one is used. */
export async function* readAhead<Entry, Page>(
  list: readonly Entry[],
  pageSize: number,
  read: (entries: Entry[]) => Promise<Page>,
  onProgress?: OnProgress
): AsyncGenerator<Page> {
  const coming: Promise<Page>[] = []
  let asked = 0

  function askForMore(): void {
    for (; coming.length < PAGES_AHEAD && asked < list.length; asked += pageSize) {
      const page = read(list.slice(asked, asked + pageSize))
      // Its failure is thrown when its turn comes, not before.
      page.catch(() => {})
      coming.push(page)
    }
  }

  askForMore()
  for (let start = 0; coming.length; start += pageSize) {
    const page = await coming.shift()!
    askForMore()
    onProgress?.(start / list.length)
    yield page
  }
}
