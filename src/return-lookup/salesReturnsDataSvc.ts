/** Holds the returns in progress: one of a sale, one of a purchase. */
import type { Services } from '../core/services'
import { isReturnData, returnDataClass, type ReturnData, type ReturnState } from './returnDataClass'
import type { SalesReturnsHelperSvc } from './salesReturnsHelperSvc'

export interface SalesReturnsDataSvc {
  salesReturnDataObj: ReturnState
  purchaseReturnDataObj: ReturnState
  getSaleDataById: SalesReturnsHelperSvc['getSalesDetails']
  getPurchaseDataById: SalesReturnsHelperSvc['getPurchaseDetails']
  returnData?: ReturnData
  /** @unused */
  setReturnData(returnData: ReturnData): void
}

export function salesReturnsDataSvc(services: Services): SalesReturnsDataSvc {
  const service: SalesReturnsDataSvc = {
    salesReturnDataObj: returnDataClass(services),
    purchaseReturnDataObj: returnDataClass(services),
    getSaleDataById: query => services.salesReturnsHelperSvc.getSalesDetails(query),
    getPurchaseDataById: id => services.salesReturnsHelperSvc.getPurchaseDetails(id),
    setReturnData(returnData) {
      if (isReturnData(services, returnData)) service.returnData = returnData
    }
  }

  /** The next user or shop must not complete what this one began. */
  function dropReturns(): void {
    service.salesReturnDataObj.resetData()
    service.purchaseReturnDataObj.resetData()
  }
  services.appEvents.on('appLogOut', dropReturns)
  services.appEvents.on('pouchSvcClosed', dropReturns)
  return service
}
