export interface FlashMessage {
  isMsgShown: boolean
  msg: string
}

export interface FlashMessageKit {
  msgShown?: FlashMessage
  /** Sets `msgShown` and hides it again after the time. The one of `CommonUtils` writes into any field instead. */
  showFlashMessage(text: string, isShown: boolean, timeMs?: number): FlashMessage
}

export function installFlashMessage(screen: FlashMessageKit): void {
  screen.showFlashMessage = (text, isShown, timeMs = 3000) => {
    screen.msgShown = { isMsgShown: isShown, msg: text }
    const shown = screen.msgShown
    setTimeout(() => void (shown.isMsgShown = false), timeMs)
    return shown
  }
}
