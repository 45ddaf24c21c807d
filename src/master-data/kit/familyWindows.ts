/** Opens and closes the windows of the families, as the table says. */
import type { Services } from '../../core/services'
import type { ModalView } from '../../common/overlays/modalViews'
import type { CommonUtils } from '../../common/screenKit'
import { families, type Family, type FamilyMembers } from './families'
import { ALL_FORMS, emptyForm, type FamilyForms } from './forms'
import type { InlineEdit } from './inlineEdit'

export interface ItemSearchFocus {
  /** Back to the item search, where the screen has one and no window covers it. */
  focusOnSearch(): void
}

type Screen = FamilyForms & FamilyMembers & InlineEdit & ItemSearchFocus

const FOCUS_DELAY_MS = 100

/** Whether the screen that is on show now still is: answers may come after it was left. */
export function visitCheck({ screenRouter }: Services): () => boolean {
  const visit = screenRouter.visit.value
  return () => screenRouter.visit.value === visit
}

export function installFamilyWindows(screen: Screen, commonUtils: CommonUtils, services: Services): void {
  const isOnShow = visitCheck(services)
  emptyForm(screen, ALL_FORMS)
  screen.focusOnSearch = () => {
    const isCovered = services.modalViews.modals.some(modal => modal.isShown)
    if (isOnShow() && !isCovered)
      services.hotKeyCommonFunc.trigger(globalThis.document?.querySelector('.q-page .search-field input'))
  }
  for (const family of Object.values(families)) installWindow(screen, family, commonUtils)
}

function installWindow(screen: Screen, family: Family, commonUtils: CommonUtils): void {
  const members = screen as unknown as Record<string, unknown>
  const { form, emptiedByOpen = form, emptiedByClose = form, keepsMessage, keepsFocus } = family

  members[family.message] = ''
  members[family.open] = async () => {
    if (!keepsMessage) members[family.message] = ''
    emptyForm(screen, emptiedByOpen)
    screen.closeviewCategory()
    members[family.modal] = await commonUtils.createModalInstance(
      family.view,
      '',
      screen,
      members[family.modal] as ModalView | undefined
    )
  }
  members[family.close] = () => {
    emptyForm(screen, emptiedByClose)
    screen.closeviewCategory()
    ;(members[family.modal] as ModalView | undefined)?.remove()
    if (!keepsFocus) setTimeout(() => screen.focusOnSearch(), FOCUS_DELAY_MS)
  }
}
