/** Uncaught errors and Vue's warnings of all pages and mounted templates. Each fails the test during which it came. */
const faults: string[] = []

export function noteFault(fault: unknown): void {
  faults.push(fault instanceof Error ? fault.stack || fault.message : String(fault))
}

/** For the check after each test, and for a test that causes a fault on purpose. */
export const takeFaults = (): string[] => [...new Set(faults.splice(0))]
