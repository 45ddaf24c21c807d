/**
 * The kit that every screen installs first: popups, error reports, modal views and the checks
 * that forms share. Later kits and the screens themselves may replace members.
 */
import type { Services } from '../../core/services'
import type { ModalView } from '../overlays/modalViews'
import { installDateKit, type DateKit } from './dateKit'
import { promptBeforeClosing } from './desktopClosePrompt'
import { installFlashMessage, type FlashMessageKit } from './flashMessage'
import { installImportReports, type ImportReports } from './importReports'
import { installListKit, type ListKit } from './listKit'
import { installCommonUtils, installModalTests, type CommonUtils, type ModalTests } from './modalKit'
import { installPersonKit, type PersonKit } from './personKit'
import { installPopupKit, type PopupKit } from './popupKit'
import { installQuantityKit, type QuantityKit } from './quantityKit'
import { installRunAlone, type RunAloneKit } from './runAlone'
import { installUniqueNumberFocus, type UniqueNumberFocus } from './uniqueNumberFocus'
import { installUniqueNumberKit, type UniqueNumberKit } from './uniqueNumberKit'
import { checkIfDuplicateItemEntry, type ItemEntryCheck, type UniqueDetails } from './uniqueNumbers'
import { unitFactors, type UnitFactorFunctions } from './unitFactors'

export type { CommonUtils }

/**
 * Adds the event's name to the shared event map, so that `emit('resetEmployee')` below passes the
 * type check. It carries no data.
 */
declare module '../../core/appEvents' {
  interface AppEvents {
    resetEmployee: undefined
  }
}

/**
 * One type for all that the installers below put on a screen. An object fulfils it only after
 * `loadScopeWithCommonValidationApis` has run on it.
 */
export interface CommonValidationKit
  extends
    PopupKit,
    RunAloneKit,
    ListKit,
    ImportReports,
    FlashMessageKit,
    DateKit,
    PersonKit,
    QuantityKit,
    UniqueNumberKit,
    UniqueNumberFocus,
    ModalTests {
  /** Takes the employee off the store server's sales cart. */
  resetEmployee(): void
}

export interface CommonControllerValidationSvc extends UnitFactorFunctions {
  /**
   * Fills the given objects in place and returns nothing. The screen may already have members of
   * its own.
   */
  loadScopeWithCommonValidationApis(screen: Partial<CommonValidationKit>, commonUtils?: Partial<CommonUtils>): void
  /** @unused */
  removeModal(modal?: ModalView): void
  /** Looks for the numbers of a new entry in the lists; a missing list holds nothing. */
  checkIfDuplicateItemEntry(entry: UniqueDetails, ...lists: (readonly unknown[] | undefined)[]): ItemEntryCheck
}

export function commonControllerValidationSvc(services: Services): CommonControllerValidationSvc {
  // Runs once, when the service is created, and not again for each screen.
  promptBeforeClosing(services)

  // The unit factor functions are spread in beside the service's own. They get a small function
  // rather than the logger's method, so `loggerSvc.error` is looked up at each report and a later
  // replacement of it takes effect.
  return {
    loadScopeWithCommonValidationApis(partial, commonUtils) {
      // The cast comes before the fact: until the installers have run, members may still be
      // missing.
      const screen = partial as CommonValidationKit
      // All installers write to the same object, so if two set the same member, the later one
      // wins. Mind this when changing their order.
      installImportReports(screen, services)
      installListKit(screen, services)
      installPopupKit(screen, services)
      installRunAlone(screen, services)
      installFlashMessage(screen)
      installUniqueNumberKit(screen, services)
      installQuantityKit(screen, services)
      installPersonKit(screen)
      installDateKit(screen)
      installModalTests(screen)
      installUniqueNumberFocus(screen, services)
      // Only announces the wish. The work is done by whoever listens for the event.
      screen.resetEmployee = () => services.appEvents.emit('resetEmployee')
      // Comes last, so the utilities are handed a screen that already has the whole kit. A caller
      // that passes no utilities gets the screen's members alone.
      if (commonUtils) installCommonUtils(commonUtils, screen, services)
    },
    // Without a view this does nothing.
    removeModal: modal => modal?.remove(),
    checkIfDuplicateItemEntry,
    ...unitFactors(message => services.loggerSvc.error(message))
  }
}
