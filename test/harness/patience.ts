/** How long tests wait for a condition. It is never reached by a sound test, also not on a busy machine. */
export const PATIENCE_MS = 30_000

const LOOK_AGAIN_MS = 25

export async function waitUntil(what: string, isReached: () => unknown): Promise<void> {
  const end = performance.now() + PATIENCE_MS
  while (!(await isReached())) {
    if (performance.now() > end) throw new Error(`Waited in vain until ${what}`)
    await new Promise(resolve => setTimeout(resolve, LOOK_AGAIN_MS))
  }
}
