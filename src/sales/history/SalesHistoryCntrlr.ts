import type { Services } from '../../core/services'
import { SalesCntrlr, type SalesScreen } from '../SalesCntrlr'

export function SalesHistoryCntrlr(screen: SalesScreen, services: Services): void {
  SalesCntrlr(screen, services)
  void screen.getTakings()
}
