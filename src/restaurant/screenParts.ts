/** What the restaurant's kits and controllers do alike. */
import type { CommonValidationKit } from '../common/screenKit'

/** Members that are read anew each time, so that they show what other devices did. */
export function defineLive<Screen extends object>(
  screen: Screen,
  readers: { [Name in keyof Screen]?: () => Screen[Name] }
) {
  for (const [name, get] of Object.entries<unknown>(readers))
    Object.defineProperty(screen, name, { get: get as () => unknown, enumerable: true, configurable: true })
}

type Asker = Pick<CommonValidationKit, 'confirmPopup' | 'elementAddCall' | 'isPopupOpen'>

/** Asks the question, but ignores the second tap of a double tap. */
export function confirmOnce(screen: Asker, title: string, text: string, onYes: () => unknown, onNo?: () => unknown) {
  if (!screen.isPopupOpen && !screen.elementAddCall) screen.confirmPopup(text, title, onYes, onNo)
}
