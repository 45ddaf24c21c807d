/** A bill or a delivery can be open on several tills: whoever acts on an older state is shown the present one, and told. */
import type { Services } from '../../core/services'
import { ChangedMeanwhile } from '../../common/restClient'
import { ORDER_CLOSED, unlessRefused, type SaleAnswer, type ServerSale } from '../serverSale'
import { forgetSaleDetails } from './checkoutDetails'
import type { CartScreen } from './salesCartKit'

export function installChangedElsewhere(screen: CartScreen, services: Services): void {
  const { handleError } = screen
  const shownSale = () => screen.serverSalesDataClone.salesData

  async function showPresentState({ message }: ChangedMeanwhile): Promise<void> {
    const tell = (...changed: string[]) => screen.showErrorPopUp([message, ...changed].join('\n'), 'Changed meanwhile')
    const before = shownSale()
    const now = unlessRefused(await services.salesServerApis.getSalesApi())
    const isAnotherShown = shownSale() !== before || !before.cart.length
    if (isAnotherShown) return tell()
    await screen.syncServerResult(now)
    if (now.cart.length) return tell(...changes(services, before, now))
    tell()
    forgetSaleDetails(screen, services)
    screen.beginNextSale()
  }

  screen.handleError = error => {
    if (error instanceof ChangedMeanwhile) void showPresentState(error).catch(() => handleError(error))
    else handleError(error)
  }
}

/** Only orders have a version. One whose goods are gone was closed while this till showed it. */
export function checkStillOpen(shown: ServerSale, now: SaleAnswer): void {
  const isClosed = shown.version && shown.cart.length > 0 && typeof now === 'object' && !now.cart.length && !now.version
  if (isClosed) throw new ChangedMeanwhile(ORDER_CLOSED)
}

function changes({ displayFilters: { money } }: Services, before: ServerSale, now: ServerSale): string[] {
  const handedOut = -before.amount_due
  const missing = now.amount_due - before.amount_due
  return [
    now.total !== before.total && `The bill is ${money(now.total)} now, not ${money(before.total)}.`,
    now.payments_total !== before.payments_total &&
      `${money(now.payments_total)} is paid, not ${money(before.payments_total)}.`,
    now.customer_id !== before.customer_id && `Its customer is ${now.customer ?? 'nobody'} now.`,
    handedOut > 0 &&
      missing > 0 &&
      `If the change of ${money(handedOut)} was handed out already, ask the guests for ${money(missing)}.`
  ].filter(line => line !== false)
}
