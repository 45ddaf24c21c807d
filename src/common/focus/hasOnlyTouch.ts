/** Phones: their keyboard would cover half the screen. The same client also serves counters, in a browser. */
export const hasOnlyTouch = () => globalThis.matchMedia?.('(hover: none) and (pointer: coarse)').matches ?? false
