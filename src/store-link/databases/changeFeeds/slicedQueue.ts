/**
 * Handles what may come by the thousand without blocking the screen: in slices of time, with
 * a pause between them in which the browser draws and answers taps.
 */
export interface SlicedQueue<Entry> {
  push(entries: Entry[]): void
  clear(): void
  isEmpty(): boolean
}

/** Longest time that one task of ours may take. */
const SLICE_MS = 20

export function slicedQueue<Entry>(handle: (entry: Entry) => void): SlicedQueue<Entry> {
  let waiting: Entry[] = []
  let isWorking = false

  function handleSlice(): void {
    const end = performance.now() + SLICE_MS
    const slice = waiting
    let done = 0
    while (done < slice.length && performance.now() < end) handle(slice[done++])
    slice.splice(0, done)
  }

  async function work(): Promise<void> {
    isWorking = true
    while (waiting.length > 0) {
      await nextTask()
      handleSlice()
    }
    isWorking = false
  }

  return {
    push(entries) {
      for (const entry of entries) waiting.push(entry)
      if (!isWorking) void work()
    },
    clear: () => void (waiting = []),
    isEmpty: () => !isWorking
  }
}

/** Browsers slow down the timers of pages that nobody looks at, but not messages. */
function nextTask(): Promise<void> {
  return new Promise(resolve => {
    const { port1, port2 } = new MessageChannel()
    port1.onmessage = () => {
      port1.close()
      resolve()
    }
    port2.postMessage(undefined)
  })
}
