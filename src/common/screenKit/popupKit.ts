/**
 * How every screen reports errors and asks for confirmation. Texts are plain, or parts of
 * which some are bold; never markup. Members call each other through the screen, because
 * later kits replace some of them.
 */
import type { Services } from '../../core/services'
import type { PopupButton, PopupCheckBox, PopupOptions, PopupText } from '../overlays/popups'
import { isNoAnswer, NO_ANSWER, textOfBody, type FailedReply } from '../restClient'

/** The walk-in and checkout record of the sales screens, as far as their confirmation needs it. */
export interface ConfirmedSale {
  bSendSMS?: boolean
}

/** What `confirmLoss` asks before a form is left. */
export const CHANGES_WILL_GO = 'You will lose your changes, Do you want to proceed'

export interface PopupKit {
  /** While a popup is open, the focus stays out of the item search. */
  isPopupOpen?: boolean

  /** Reports whatever was thrown or rejected. Nothing to report: no popup. */
  handleError(error: unknown): void
  showErrorPopUp(text?: PopupText, title?: string): void
  showAlertPopup(title: string, text?: PopupText): void
  /** With the setting "easy process" nothing is asked: `onYes` runs at once, without its argument. */
  confirmPopup(
    text: PopupText | undefined,
    title: string | undefined,
    onYes: (answer?: true) => unknown,
    onNo?: () => unknown
  ): void
  /** The grave question, for what destroys data: asked whatever the settings say, and Enter alone says no. */
  confirmLoss(text: PopupText, title: string): Promise<boolean>
  /** Asks so before the screen is left while `isBegun`. */
  keepUnsaved(isBegun: (isByBack: boolean) => boolean): void
  /** Asked whatever the settings say, where nothing is lost by a yes. */
  confirmStep(text: PopupText, title: string): Promise<boolean>
  /** Like confirmPopup, with the box "Send SMS", where the settings ask for it. */
  confirmSalePopup<Sale extends ConfirmedSale>(
    text: PopupText | undefined,
    title: string | undefined,
    onYes: (sale?: Sale) => unknown,
    onNo?: () => unknown
  ): void
  showPopUpMsg(text: PopupText, title: string | undefined, onRemember: () => unknown): void
  showUpdateMsgPopUp(text: PopupText, title: string | undefined, onOk: () => unknown): void
  resposePopup(text: PopupText): void
  numberPopup(text: PopupText): void

  /** Where the focus goes while a popup is open and after it; kits for the keyboard put them here. */
  focusOnPopUp?(): void
  resetFocusToSearch?(): void
  tmpInvoiceCustomerDetails?: ConfirmedSale
}

const FOCUS_DELAY_MS = 200
const ALERT_FOCUS_DELAY_MS = 100

const close: PopupButton[] = [{ text: 'Close' }]
const confirmed: PopupButton[] = [{ text: 'Ok', isPositive: true }]
const cancelOr = (text: string): PopupButton[] => [{ text: 'Cancel' }, { text, isPositive: true }]

export function installPopupKit(screen: PopupKit, services: Services): void {
  const settings = () => services.appState.mergedConfigurationsData

  async function ask(
    title: string,
    text: PopupText,
    buttons: PopupButton[],
    more: Partial<PopupOptions> = {}
  ): Promise<string> {
    screen.isPopupOpen = true
    const answer = await services.popups.show({ title, text, buttons, ...more })
    screen.isPopupOpen = false
    return answer
  }

  async function askAndRefocus(title: string, text: PopupText, buttons: PopupButton[]): Promise<string> {
    setTimeout(() => screen.focusOnPopUp?.(), FOCUS_DELAY_MS)
    const answer = await ask(title, text, buttons)
    setTimeout(() => screen.resetFocusToSearch?.(), FOCUS_DELAY_MS)
    return answer
  }

  function sendSmsBox(): PopupCheckBox | undefined {
    const sms = settings()?.enableSMS
    const sale = screen.tmpInvoiceCustomerDetails
    if (!sale || !sms?.value || !sms.alwaysAsk || !sms.afterSale) return undefined
    // Where nothing is said of it, nobody was asked: then the settings decide, and the message would go out.
    sale.bSendSMS ??= false
    return {
      label: 'Send SMS',
      isChecked: () => Boolean(sale.bSendSMS),
      setChecked: isChecked => void (sale.bSendSMS = isChecked)
    }
  }

  const members: PopupKit = {
    handleError(error) {
      if (!error) return
      services.loadingOverlay.hide()
      screen.showErrorPopUp(isNoAnswer(error) ? NO_ANSWER : textOfError(error))
    },
    showErrorPopUp(text = '', title) {
      const [shownTitle, shownText] = isNoAnswer(text) ? ['Offline', NO_ANSWER] : [title || 'Error', text]
      // Several calls fail together when the store server goes away: one window tells it.
      if (services.popups.open.some(popup => popup.title === shownTitle && popup.text === shownText)) return
      void askAndRefocus(shownTitle, shownText, close)
    },
    showAlertPopup(title, text = '') {
      if (screen.focusOnPopUp) setTimeout(() => services.hotKeyCommonFunc.focusOnPopUp(), ALERT_FOCUS_DELAY_MS)
      void ask(title, text, confirmed)
    },
    async confirmPopup(text, title, onYes, onNo) {
      if (settings()?.easyProcess?.value) return void onYes()
      const answer = await ask(title || 'Message', text || 'No Message', cancelOr('Ok'))
      if (answer === 'Ok') onYes(true)
      else onNo?.()
    },
    confirmLoss: async (text, title) => (await ask(title, text, cancelOr('Ok'), { isGrave: true })) === 'Ok',
    keepUnsaved: isBegun =>
      services.GOBACK.askBeforeLeaving(
        async isByBack => !isBegun(isByBack) || screen.confirmLoss(CHANGES_WILL_GO, 'Warning')
      ),
    confirmStep: async (text, title) => (await ask(title, text, cancelOr('Ok'))) === 'Ok',
    async confirmSalePopup<Sale extends ConfirmedSale>(
      text: PopupText | undefined,
      title: string | undefined,
      onYes: (sale?: Sale) => unknown,
      onNo?: () => unknown
    ) {
      if (settings()?.easyProcess?.value) return void onYes()
      screen.isPopupOpen = true
      if (await services.storeLink.isOutOfReach()) {
        screen.isPopupOpen = false
        onNo?.()
        return screen.showErrorPopUp(NO_ANSWER)
      }
      const answer = await ask(title || 'Message', text || 'No Message', cancelOr('Ok'), { checkBox: sendSmsBox() })
      const sale = screen.tmpInvoiceCustomerDetails as Sale | undefined
      if (answer === 'Ok' && sale) onYes(sale)
      else onNo?.()
    },
    async showPopUpMsg(text, title, onRemember) {
      if ((await askAndRefocus(title || 'Password', text, cancelOr('Remember'))) === 'Remember') onRemember()
    },
    async showUpdateMsgPopUp(text, title, onOk) {
      if ((await askAndRefocus(title || 'Update Desktop App', text, cancelOr('Ok'))) === 'Ok') onOk()
    },
    resposePopup: text => void services.popups.show({ title: 'ERROR', text, buttons: cancelOr('Ok') }),
    numberPopup: text => void services.popups.show({ title: 'ERROR', text, buttons: cancelOr('Ok') })
  }
  Object.assign(screen, members)
}

/** Errors come as exceptions, as replies of the store server and as plain texts. */
export function textOfError(error: unknown): string {
  const { message, data } = error as { message?: unknown; data?: unknown }
  const text = message || (data ? textOfBody(error as FailedReply) : error)
  return typeof text === 'string' ? text : 'Unknown message'
}
