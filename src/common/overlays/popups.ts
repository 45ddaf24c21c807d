/**
 * Small windows that tell or ask something. They belong to the application, not to a
 * screen, so they can still be answered after the screen that raised them has gone.
 */
import { shallowReactive } from 'vue'
import type { Services } from '../../core/services'

/** Popup texts are plain text, or parts of which some are bold; never markup. "\n" begins a new line. */
export type TextPart = string | { bold: string }
export type PopupText = string | TextPart[]

export interface PopupButton {
  text: string
  isPositive?: boolean
}

export interface PopupCheckBox {
  label: string
  isChecked: () => boolean
  setChecked: (value: boolean) => void
}

export interface PopupOptions {
  title?: string
  /** A function for a text that changes meanwhile. */
  text?: PopupText | (() => string)
  buttons: PopupButton[]
  checkBox?: PopupCheckBox
  /** Its positive button does not have the focus: Enter, perhaps still held down, must not agree. */
  isGrave?: boolean
  /** Above modal views and other popups, for questions that can't wait. */
  isOnTop?: boolean
}

export interface Popup extends PopupOptions {
  id: number
  /** Closes the popup with the text of the chosen button, which must be one of its own. */
  choose(button: string): void
}

export interface Popups {
  /** The popups on show, oldest first. */
  readonly open: readonly Popup[]
  /** Resolves with the text of the button that closed it. */
  show(options: PopupOptions): Promise<string>
  /** A message with "Ok", for which no screen need be open. */
  tell(title: string, text: PopupText): void
}

export function popups(_services: Services): Popups {
  const open = shallowReactive<Popup[]>([])
  let lastId = 0

  const self: Popups = {
    open,
    tell: (title, text) => void self.show({ title, text, buttons: [{ text: 'Ok', isPositive: true }] }),
    show: options =>
      new Promise(resolve => {
        const id = ++lastId
        open.push({
          ...options,
          id,
          choose(button) {
            if (!options.buttons.some(({ text }) => text === button))
              throw new Error(`The popup has no button "${button}"`)
            const position = open.findIndex(popup => popup.id === id)
            if (position < 0) return
            open.splice(position, 1)
            resolve(button)
          }
        })
      })
  }
  return self
}
