import type { Services } from '../core/services'

/** The cart holds that sale: a delivery would change its customer, or park it half edited. */
export function refuseDuringSaleEdit({ appState }: Services): void {
  if (appState.sale_id) throw 'A stored sale is open for changes on the sales screen. Please finish or cancel it first.'
}
