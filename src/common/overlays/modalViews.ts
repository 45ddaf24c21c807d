/**
 * Windows over a screen: modal views (forms, lists) and popovers (menus at a button). Both
 * are drawn from a template and bound to the screen that opened them, and go with it.
 */
import { reactive, shallowReactive, toRaw } from 'vue'
import type { Services } from '../../app/services'

export interface ModalView {
  readonly id: number
  readonly template: string
  readonly screen: object
  isShown: boolean
  show(): void
  hide(): void
  /** Hides it for good. */
  remove(): void
}

export interface Popover extends Omit<ModalView, 'show'> {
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

export function modalViews(_services: Services): ModalViews {
  const modals = shallowReactive<ModalView[]>([])
  const popovers = shallowReactive<Popover[]>([])
  let lastId = 0

  function added<View extends { isShown: boolean }>(list: View[], view: View): View {
    const kept = reactive(view) as View
    list.push(kept)
    return kept
  }

  function base(list: { remove: unknown }[], template: string, screen: object) {
    return {
      id: ++lastId,
      template,
      screen,
      isShown: false,
      hide() {
        this.isShown = false
      },
      remove() {
        this.isShown = false
        const position = list.findIndex(view => toRaw(view) === toRaw(this))
        if (position >= 0) list.splice(position, 1)
      }
    }
  }

  return {
    modals,
    popovers,
    create: (template, screen) =>
      added(modals, {
        ...base(modals, template, screen),
        show() {
          this.isShown = true
        }
      }),
    createPopover: (template, screen) =>
      added<Popover>(popovers, {
        ...base(popovers, template, screen),
        show(event) {
          this.anchor = (event.currentTarget ?? event.target) as Element
          this.isShown = true
        }
      }),
    removeAllOf(screen) {
      for (const view of [...modals, ...popovers]) if (toRaw(view.screen) === toRaw(screen)) view.remove()
    }
  }
}
