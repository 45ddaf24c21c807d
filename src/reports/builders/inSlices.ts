import { wait } from '../../core/wait'

/** The screen gets its turn after so long. */
const SLICE_MS = 20

/** `list.map`, for work that would hold up the screen: a shop may have 50,000 items, and one item as many movements. */
export async function mapInSlices<Entry, Result>(
  list: readonly Entry[],
  resultOf: (entry: Entry) => Result
): Promise<Result[]> {
  const results: Result[] = []
  let sliceStart = performance.now()
  for (const entry of list) {
    if (performance.now() - sliceStart > SLICE_MS) {
      await wait()
      sliceStart = performance.now()
    }
    results.push(resultOf(entry))
  }
  return results
}
