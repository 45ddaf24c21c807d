/**
 * What the system does wrongly today: the name of a step (`steps/index.ts`) or the text of a rule, and why. The run
 * leaves them out and says so. Whoever mends one takes its entry away.
 */
export const KNOWN_FAULTS: Record<string, string> = {}
