/** The records that the take-order screens share, for the life of the application. */
import { reactive } from 'vue'
import type { Services } from '../core/services'
import type { ChangeModeParams, PaymentParams } from '../cart/salesServerApis'
import { emptySaleState, type SaleState } from '../cart/serverSale'
import type { SearchText } from '../common/searchText'
import type { SaveTableOrderParams } from './takeOrderServerApis'

export interface TakeOrderDataSvc {
  /** The store server's cart as these screens show it. */
  getserverCart(): SaleState
  getserverConfigs(): Record<string, unknown>
  getsearchText(): SearchText
  getchangeModeParams(): ChangeModeParams
  getsaveTableOrderParams(): SaveTableOrderParams
  /** Begins a new record. Code that holds the earlier one keeps it as it is. */
  clearTableOrderParams(): void

  /** Blank requests. Who sends one fills a copy, so that nothing of it is left for the next. */
  getpaymentParams(): Readonly<PaymentParams>
  /** @unused */
  getadd2CartParams(): Readonly<{ item: string }>
  /** @unused */
  getTableOrdrParamsFrmSVC(): Readonly<{ suspended_sale_id: string }>
  /** @unused */
  getsaveDeliverOrderParams(): Readonly<{ customer_id: string }>
}

const held =
  <Held>(record: Held) =>
  () =>
    record

export function takeOrderDataSvc({ appEvents }: Services): TakeOrderDataSvc {
  const cart = reactive(emptySaleState())
  let saveTableOrderParams: SaveTableOrderParams = { table_no: '' }
  appEvents.on('appLogOut', () => Object.assign(cart, emptySaleState()))

  return {
    getserverCart: held(cart),
    getserverConfigs: held({ serverConfig: [] }),
    getsearchText: held(reactive({ searchObj: { searchField: '' } })),
    getchangeModeParams: held({ mode: '', stock_location: '' }),
    getsaveTableOrderParams: () => saveTableOrderParams,
    clearTableOrderParams: () => void (saveTableOrderParams = { table_no: '' }),
    getpaymentParams: held({ payment_type: '', amount_tendered: '' }),
    getadd2CartParams: held({ item: '' }),
    getTableOrdrParamsFrmSVC: held({ suspended_sale_id: '' }),
    getsaveDeliverOrderParams: held({ customer_id: '' })
  }
}
