/**
 * Windows over a screen: modal views (forms, lists) and popovers (menus at a button). Both
 * are drawn from a template and bound to the screen that opened them, and go with it.
 */
import { reactive, shallowReactive, toRaw, type InjectionKey } from 'vue'
import type { Services } from '../../core/services'

interface View {
  readonly id: number
  readonly template: string
  readonly screen: object
  isShown: boolean
  hide(): void
  /** Hides it for good. */
  remove(): void
}

export interface ModalView extends View {
  show(): void
}

export interface Popover extends View {
  /** The element that it points at. */
  anchor?: Element
  show(event: Event): void
}

export interface ModalViews {
  readonly modals: readonly ModalView[]
  readonly popovers: readonly Popover[]
  create(template: string, screen: object): ModalView
  createPopover(template: string, screen: object): Popover
  /** Called when a visit ends. */
  removeAllOf(screen: object): void
}

/** With this a template says how its window is to be closed. Without it the window is only hidden. */
export const MODAL_CLOSER: InjectionKey<(close: () => void) => void> = Symbol('modal closer')

/** The id for the element that holds the window's title, by which screen readers name the window. */
export const MODAL_TITLE_ID: InjectionKey<string> = Symbol('modal title')

export function modalViews(_services: Services): ModalViews {
  const modals = shallowReactive<ModalView[]>([])
  const popovers = shallowReactive<Popover[]>([])
  let lastId = 0

  /** The functions need no `this`: screens hand them on as they are. */
  function added(list: View[], template: string, screen: object): ModalView & Popover {
    const view: ModalView & Popover = reactive({
      id: ++lastId,
      template,
      screen,
      isShown: false,
      anchor: undefined,
      show(event?: Event) {
        view.anchor = (event?.currentTarget ?? event?.target) as Element | undefined
        view.isShown = true
      },
      hide: () => void (view.isShown = false),
      remove() {
        view.isShown = false
        const position = list.indexOf(view)
        if (position >= 0) list.splice(position, 1)
      }
    })
    list.push(view)
    return view
  }

  return {
    modals,
    popovers,
    create: (template, screen) => added(modals, template, screen),
    createPopover: (template, screen) => added(popovers, template, screen),
    removeAllOf(screen) {
      for (const view of [...modals, ...popovers]) if (toRaw(view.screen) === toRaw(screen)) view.remove()
    }
  }
}
