/** One screen takes back sales and purchases alike; its steps are no screens of their own. */
import type { Services } from '../core/services'
import type { ReturnKit } from './kit/salesReturnCommonCnt'

export interface ReturnScreen extends ReturnKit {
  /** @unused Of sale returns only. */
  gotoSalesReturnsCart?(): void
}

export function SalesReturnsCntrlr(screen: ReturnScreen, services: Services): void {
  const { GOBACK, navHandler, salesReturnCommonCnt, salesReturnsDataSvc } = services
  salesReturnCommonCnt.getSalesReturnCommonCnt(screen, salesReturnsDataSvc.salesReturnDataObj, 'sales')
  screen.gotoSalesReturnsCart = () => navHandler.push('app.returnscart')
  GOBACK.backButtonHandle(() => screen.goStepBack())
}

export function PurchaseReturnsCntrlr(screen: ReturnScreen, services: Services): void {
  const { GOBACK, salesReturnCommonCnt, salesReturnsDataSvc } = services
  salesReturnCommonCnt.getSalesReturnCommonCnt(screen, salesReturnsDataSvc.purchaseReturnDataObj, 'purchase')
  GOBACK.backButtonHandle(() => screen.goStepBack())
}
