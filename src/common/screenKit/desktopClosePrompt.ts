/**
 * The desktop shell keeps its window open until this prompt is answered. The marketplace's
 * events pause meanwhile, so that nothing new arrives at a client about to close.
 */
import type { Services } from '../../app/services'

export function promptBeforeClosing(services: Services): void {
  const { desktopShell, loggerSvc, popups } = services
  let isAsking = false

  const marketplaceEvents = (change: 'subscribeSSE' | 'unsubscribeSSE') => {
    try {
      services.quorvCommonSvc[change]()
    } catch (error) {
      loggerSvc.error(`${change} failed: ${String(error)}`)
    }
  }

  desktopShell.onCloseRequest(async () => {
    marketplaceEvents('unsubscribeSSE')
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
    else marketplaceEvents('subscribeSSE')
  })
}
