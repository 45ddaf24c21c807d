/** The remote view's home: today's sales, from the gateway or from the store server. */
import { onScopeDispose } from 'vue'
import { roundFinely, sum } from '../../common/numbers/rounding'
import type { CommonValidationKit } from '../../common/screenKit'
import type { Services } from '../../core/services'
import { datePresets, datesOfPreset } from '../../transactions/datePresets'

export type SalesSummary = Partial<
  Record<'quantity_purchased' | 'subtotal' | 'total' | 'tax' | 'cost' | 'profit', number | string>
> & { sale_date?: string }

export interface RemoteHomeScreen extends CommonValidationKit {
  salesSummary: SalesSummary
  /** Stands in for a summary without a date. */
  todaysDate?: string
  /** Until then the zeros on show are not the day's figures. */
  hasAnswer?: boolean
}

const GATEWAY_PORT = 4080
const REQUEST = JSON.stringify({ cmd: 'reports', path: 'todaysSalesummary', prms: '' })

export function iHomeCntrlr(screen: RemoteHomeScreen, { APPCONFIG, socketClient, storeLink }: Services): void {
  const host = APPCONFIG.remoteViewHost ?? storeLink.server?.serverIp ?? APPCONFIG.server
  const gateway = socketClient.connect(`http://${host}:${GATEWAY_PORT}`)
  screen.salesSummary = {}
  gateway.on('connect', () => gateway.emit('toTendrik', REQUEST))
  gateway.on('todaysSalesummary', (text: string) => {
    const salesSummary = firstRecord(text)
    if (salesSummary) Object.assign(screen, { salesSummary, hasAnswer: true })
  })
  onScopeDispose(() => gateway.close())
}

/** Nothing for what is no JSON; an empty record for JSON without one. */
function firstRecord(text: string): SalesSummary | undefined {
  try {
    const records: unknown = JSON.parse(text)
    const first: unknown = Array.isArray(records) && records[0]
    return typeof first === 'object' && first ? first : {}
  } catch {
    return undefined
  }
}

export function iotHomeCntrlr(screen: RemoteHomeScreen, services: Services): void {
  const { commonControllerValidationSvc, displayFilters, reportsServerApis } = services
  commonControllerValidationSvc.loadScopeWithCommonValidationApis(screen)
  Object.assign(screen, { salesSummary: {}, todaysDate: displayFilters.date(Date.now()) })
  void screen.runAlone(async () => {
    const { data: rows } = await reportsServerApis.SaleSumRep(datesOfPreset(datePresets()[0].date))
    // The store server's days may begin at another hour. Then today's sales come in two rows.
    const totalOf = (field: string) =>
      sum(
        rows.map(row => Number(row[field])),
        roundFinely
      )
    screen.salesSummary = {
      quantity_purchased: totalOf('quantity'),
      subtotal: totalOf('subtotal'),
      total: totalOf('total'),
      tax: totalOf('tax'),
      cost: totalOf('cost'),
      profit: totalOf('profit')
    }
    screen.hasAnswer = true
  })
}
