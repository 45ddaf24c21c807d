/** What the server answers with when it won't do what it was asked: nothing has changed. */
export class Refusal extends Error {
  constructor(
    message: string,
    readonly status = 400
  ) {
    super(message)
  }
}

/** The caller acts on what another device has changed since. Clients read it again, and show both. */
export const CHANGED_MEANWHILE = 409

/** Ends the running call. The text is shown to the person at the screen, so say what is wrong. */
export function refuse(message: string, status = 400): never {
  throw new Refusal(message, status)
}
