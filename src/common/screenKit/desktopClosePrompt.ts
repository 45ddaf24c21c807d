/**
 * The desktop shell keeps its window open until this prompt is answered. The marketplace's
 * events pause meanwhile, so that nothing new arrives at a client about to close.
 */
import type { Services } from '../../core/services'

declare module '../../core/appEvents' {
  interface AppEvents {
    closeAsked: undefined
    closeDeclined: undefined
  }
}

export function promptBeforeClosing(services: Services): void {
  const { appEvents, desktopShell, popups } = services
  let isAsking = false

  desktopShell.onCloseRequest(async () => {
    appEvents.emit('closeAsked')
    if (isAsking) return
    isAsking = true
    const answer = await popups.show({
      title: 'Warning',
      text: 'Sure to close Tendrik POS?',
      buttons: [{ text: 'NO' }, { text: 'YES', isPositive: true }],
      isOnTop: true
    })
    isAsking = false
    if (answer === 'YES') desktopShell.destroyWindow()
    else appEvents.emit('closeDeclined')
  })
}
