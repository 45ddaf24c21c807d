/** One return in progress. It outlives its screen. */
import { reactive } from 'vue'
import type { Services } from '../core/services'
import type { Doubt } from '../cart/bookOnce'
import type { PaymentRow, PaymentSums } from '../credit/paymentRows'
import type { PersonDocument } from '../people/personDocument'
import type { UnitNumbers } from '../transactions/documents/fieldOrders'
import type { ComputedCart } from '../transactions/money/cart'
import type { AnyLine, FoundRecord } from './foundRecords'

/** A copy of a found line, with the quantity that is taken back. */
export type ReturnLine = AnyLine & {
  /** Numbered units that stay after all, the latest last. */
  keptUnits?: UnitNumbers[]
}

export type ReturnTotals = ComputedCart & { globalDiscountInfo?: { percent?: number; amt?: number } }

export interface ReturnData {
  /** The sale or purchase that was found, alone. */
  resp: FoundRecord[]
  returnArray: ReturnLine[]
  newCart?: ReturnTotals
}

export interface Refund extends PaymentSums {
  paymentsViewTemp?: PaymentRow[]
}

export type ReturnPerson = Pick<Partial<PersonDocument>, 'first_name' | 'last_name' | 'company_name' | 'phone_number'>

export interface ReturnState extends Doubt {
  returnData: ReturnData
  salesId: number | string
  salesData: object
  customerInfo: ReturnPerson | ''
  paymentData: Refund

  resetPaymentData(): void
  /** Puts new records in place of the old ones, which a receipt may still show. `salesId` stays. */
  resetData(): void
  setSalesId(id: number | string): void
  getSalesId(): number | string
  setData(returnData: ReturnData): void
  /** @unused */
  getData(): ReturnData
}

const noRefund = (): Refund => ({ paymentList: {}, amount_due: 0, totalPaidAmount: 0 })

const noReturn = () => ({
  returnData: { resp: [], returnArray: [] },
  salesData: {},
  customerInfo: '' as const,
  paymentData: noRefund(),
  unanswered: []
})

export function isReturnData({ loggerSvc }: Services, value: unknown): boolean {
  const isRecord = typeof value === 'object' && value !== null
  if (!isRecord) loggerSvc.error(`returnData expected as object ${JSON.stringify(value)}`)
  return isRecord
}

export function returnDataClass(services: Services): ReturnState {
  const state: ReturnState = reactive({
    ...noReturn(),
    salesId: '',
    resetPaymentData: () => void (state.paymentData = noRefund()),
    resetData: () => void Object.assign(state, noReturn()),
    setSalesId: (id: number | string) => void (state.salesId = id),
    getSalesId: () => state.salesId,
    setData(returnData: ReturnData) {
      if (isReturnData(services, returnData)) state.returnData = returnData
    },
    getData: () => state.returnData
  })
  return state
}
