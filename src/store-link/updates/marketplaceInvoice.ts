/**
 * A marketplace invoice waits to be registered as a sale. In the desktop shell the user is
 * taken to the registration screen: at once from a home screen, else after a question.
 */
import type { StateName } from '../../core/screenStates'
import type { Services } from '../../core/services'

declare module '../../core/appEvents' {
  interface AppEvents {
    /** The registration screen, already open, is to read its invoices anew. */
    newQuorvInvoice: undefined
  }
}

/** One of the marketplace's own screens. Without it nobody is asked, or disturbed. */
const REGISTRATION = 'app.quorvSaleMapping' as StateName
const HOME_SCREENS: (StateName | undefined)[] = ['app.permitted_modules', 'app.promo']

/** Gives the reaction to "registerQuorvSale". */
export function marketplaceInvoices(services: Services): () => Promise<void> {
  const { appEvents, appState, COMMONFUNC, configDataSvc, navHandler, popups, screenRouter } = services
  let isAsking = false

  async function agreesTo(text: string): Promise<boolean> {
    isAsking = true
    const answer = await popups.show({
      title: 'New Invoice Received',
      text,
      buttons: [{ text: 'Cancel' }, { text: 'OK', isPositive: true }]
    })
    isAsking = false
    return answer === 'OK'
  }

  return async () => {
    if (configDataSvc.isTerminalAppNew() || !configDataSvc.isAppRunOnNW()) return
    if (!screenRouter.isBuilt(REGISTRATION)) return
    COMMONFUNC.focusOnApplication()
    if (isAsking) return
    if (HOME_SCREENS.includes(appState.currentState)) return navHandler.push(REGISTRATION)

    const isOpen = appState.currentState === REGISTRATION
    if (!(await agreesTo(isOpen ? 'Reload this Page ?' : 'Go to Sale Registration Page ?'))) return
    if (isOpen) appEvents.emit('newQuorvInvoice')
    else navHandler.push(REGISTRATION)
  }
}
