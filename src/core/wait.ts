/** Resolves after the time. Without one: when the browser has had its turn, to draw for instance. */
export const wait = (milliseconds = 0) => new Promise<void>(resolve => setTimeout(resolve, milliseconds))
