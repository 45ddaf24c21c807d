/** Modal views: opening them over a screen, and the tests by which screens avoid a second one. */
import type { Services } from '../../core/services'
import type { ModalView } from '../overlays/modalViews'

export interface ModalTests {
  bModalOpen(modal?: ModalView): boolean
  /** @unused */
  bModalIsNotOpen(modal?: ModalView): boolean
  /** @unused True when there are modal views and none of them is shown. */
  bMultipleModalsOpen(modals: (ModalView | undefined)[]): boolean
}

/** The record that a screen keeps beside itself: `const commonUtils = {} as CommonUtils`. */
export interface CommonUtils {
  /**
   * Shows the template over the screen, bound to it. The controller's name is not used. With
   * the screen's present modal view given, one that is on show is kept instead of a second.
   */
  createModalInstance(template: string, controller: string, screen: object, present?: ModalView): Promise<ModalView>
  /** Puts the text into that field of the screen and empties the field after the time. */
  showFlashMessage(text: string, timeMs: number, field: string): void
}

export function installModalTests(screen: ModalTests): void {
  const tests: ModalTests = {
    bModalOpen: modal => Boolean(modal?.isShown),
    bModalIsNotOpen: modal => !modal?.isShown,
    bMultipleModalsOpen: modals => modals.length > 0 && !modals.some(modal => modal?.isShown)
  }
  Object.assign(screen, tests)
}

export function installCommonUtils(commonUtils: Partial<CommonUtils>, screen: object, services: Services): void {
  const utils: CommonUtils = {
    async createModalInstance(template, _controller, owner, present) {
      if (present?.isShown) return present
      const modal = services.modalViews.create(template, owner)
      modal.show()
      return modal
    },
    showFlashMessage(text, timeMs, field) {
      if (!field) return
      Object.assign(screen, { [field]: text })
      setTimeout(() => Object.assign(screen, { [field]: '' }), timeMs)
    }
  }
  Object.assign(commonUtils, utils)
}
