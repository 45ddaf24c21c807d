/** Gets the part that is done, from 0 to 1. */
export type OnProgress = (done: number) => void

/** Reads what a long list names, a page at a time. The next page is read while one is used. */
export async function* readAhead<Entry, Page>(
  list: readonly Entry[],
  pageSize: number,
  read: (entries: Entry[]) => Promise<Page>,
  onProgress?: OnProgress
): AsyncGenerator<Page> {
  const readFrom = (start: number) => (start < list.length ? read(list.slice(start, start + pageSize)) : undefined)
  let next = readFrom(0)
  for (let start = 0; next; start += pageSize) {
    const page = await next
    next = readFrom(start + pageSize)
    // Its failure is thrown when its turn comes, not before.
    next?.catch(() => {})
    onProgress?.(start / list.length)
    yield page
  }
}
