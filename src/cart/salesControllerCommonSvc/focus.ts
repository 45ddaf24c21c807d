/**
 * Where the keyboard focus goes on clients that have a keyboard. Templates name the elements:
 * `<q-input :ref="screen.focusPlace('search')">`.
 */
export type FocusPlace = 'search' | 'quantity' | 'firstBatch' | 'scaleReading' | 'quickPay' | 'payment'

export interface Focusable {
  focus(): void
}

export interface FocusKit {
  focusPlace(place: FocusPlace): (element: unknown) => void
  /** Now, or as soon as the place is on the page. Not on phones, and not while a popup is open. */
  focusOn(place: FocusPlace): void
  focusOnPopUp(): void
  resetFocusToSearch(): void
}
