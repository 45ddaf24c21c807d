/**
 * The returns kit: find a bill, choose what goes back, refund, complete. Until the last step nothing
 * reaches the store server. What was chosen stands in the return state, which outlives the screen.
 */
import { toRef } from 'vue'
import type { ReportKitScreen } from '../../bills/reportKit'
import { installStoredSale, type StoredSaleKit } from '../../cart/salesControllerCommonSvc/storedSale'
import type { Services } from '../../core/services'
import type { ReturnState } from '../../return-lookup/returnDataClass'
import { RETURN_SIDES, type ReturnSide, type ReturnType } from '../returnSides'
import { installCompletion, type CompletionKit } from './completion'
import { installFind, type FindKit } from './find'
import { installLineViews, type LineViewsKit } from './lineViews'
import { installPriceProfiles, type PriceProfilesKit } from './priceProfiles'
import { installRefund, type RefundKit } from './refund'
import { installReturnLines, type ReturnLinesKit } from './returnLines'
import { installSteps, type StepsKit } from './steps'

export interface ReturnKit
  extends
    ReportKitScreen,
    StoredSaleKit,
    StepsKit,
    FindKit,
    ReturnLinesKit,
    LineViewsKit,
    PriceProfilesKit,
    RefundKit,
    CompletionKit,
    Readonly<Pick<ReturnState, 'customerInfo' | 'paymentData'>> {
  returnType: ReturnType
  side: ReturnSide
  readonly salesReturnData: ReturnState['returnData']
}

export interface SalesReturnCommonCnt {
  /** Installs the screen kit and the report kit too. */
  getSalesReturnCommonCnt(screen: Partial<ReturnKit>, state: ReturnState, returnType: ReturnType): void
}

const PARTS = [
  installSteps,
  installFind,
  installReturnLines,
  installLineViews,
  installPriceProfiles,
  installRefund,
  installCompletion
]

export function salesReturnCommonCnt(services: Services): SalesReturnCommonCnt {
  return {
    getSalesReturnCommonCnt(partial, state, returnType) {
      const screen = partial as ReturnKit
      services.reportKit.reportCommonFunction(screen)
      installStoredSale(screen, services)
      Object.assign(screen, {
        returnType,
        side: RETURN_SIDES[returnType],
        salesReturnData: toRef(() => state.returnData),
        customerInfo: toRef(() => state.customerInfo),
        paymentData: toRef(() => state.paymentData)
      })
      for (const install of PARTS) install(screen, services, state)
    }
  }
}
