/** What the marketplace reports: the list of notifications under the bell, and what each kind sets off. */
import { isStateName } from '../core/screenStates'
import type { Services } from '../core/services'
import { createBell, type Bell } from './bell'
import { marketplaceSettings } from './quorvCommonSvc/gateway'

export interface MarketplaceEvent {
  type: string
  data?: unknown
  id?: string
  message?: string
}

declare module '../core/appState' {
  interface AppState {
    /** Newest first. */
    SSENotifications?: MarketplaceEvent[]
  }
}

declare module '../core/appEvents' {
  interface AppEvents {
    /** For a screen of purchase orders, which this client lacks. */
    quorvaneOrderUpdate: undefined
    /** "reloadapp.items": a notification leads to the screen that is on show already. */
    [reload: `reload${string}`]: undefined
  }
}

export interface QuorvSSESvc {
  readonly bell: Bell['state']
  /** Puts the bell on the page. */
  init(): void
  sseRecieved(event: MarketplaceEvent): void
  showSSEContainer(): void
  hideSSEContainer(): void
  /** One entry, or all. */
  clearSSENotifications(index?: number): void
  sseOnClick(event: MarketplaceEvent, index: number): void
}

interface Kind {
  /** Where a click leads. Most of these are the marketplace's own screens, which this client lacks. */
  screen: string
  rings?: true
  act?(services: Services, data: unknown): unknown
}

const ORDER_SCREEN = 'app.quorvaneOrderDetails'

const KINDS = new Map<string, Kind>([
  ['scanBillSuccess', { screen: 'app.quorvScans', act: createCustomer }],
  ['scanBillAdd', { screen: 'app.sales', act: handToCart }],
  ['quorvOrderNew', { screen: ORDER_SCREEN, rings: true, act: refreshOrders }],
  ['quorvOrderUpdate', { screen: ORDER_SCREEN }],
  ['quorvOrderCancel', { screen: ORDER_SCREEN }],
  ['quorvOrderMessage', { screen: ORDER_SCREEN, rings: true }],
  ['quorvOrderPay', { screen: 'app.quorvPayments', rings: true }],
  ['quorvPaymentSuccess', { screen: 'app.quorvPayments', rings: true }],
  ['dataUpdateSuccess', { screen: 'app.quorvaneMarket' }],
  ['dataUpdateFail', { screen: 'app.quorvaneMarket' }],
  ['uploadPendingImagesOnlineSuccess', { screen: 'app.items' }],
  ['uploadPendingImagesOnlineError', { screen: 'app.appSettingConfig' }]
])

export function quorvSSESvc(services: Services): QuorvSSESvc {
  const { appEvents, appState, loggerSvc } = services
  const bell = createBell(services)
  appState.SSENotifications = []

  function goTo(screen: string): void {
    if (screen === appState.currentState) appEvents.emit(`reload${screen}`)
    else if (isStateName(screen)) services.navHandler.push(screen)
    else loggerSvc.error(`There is no screen "${screen}"`)
  }

  const members: QuorvSSESvc = {
    bell: bell.state,
    init: bell.start,
    sseRecieved(event) {
      if (event.type === 'welcome') return
      const { sseMaxCount } = marketplaceSettings(services)
      appState.SSENotifications = [event, ...(appState.SSENotifications ?? [])].slice(0, sseMaxCount ?? Infinity)
      bell.shake()
      const kind = KINDS.get(event.type)
      kind?.act?.(services, event.data)
      if (kind?.rings) bell.ring()
    },
    showSSEContainer: bell.showList,
    hideSSEContainer: bell.hideList,
    clearSSENotifications(index) {
      if (index === undefined) appState.SSENotifications = []
      else appState.SSENotifications?.splice(index, 1)
      if (!appState.SSENotifications?.length) bell.hideList()
    },
    sseOnClick({ type, data }, index) {
      const screen = KINDS.get(type)?.screen
      if (!screen) return
      if (screen === ORDER_SCREEN) services.dataSetGetSvc.purchaseOrderDataForSale.set({ _id: String(data) })
      members.clearSSENotifications(index)
      bell.hideList()
      goTo(screen)
    }
  }
  return members
}

/** Who has scanned the shop's bill. */
type ScanningUser = Partial<Record<'quorvNumber' | 'nickName' | 'firstName' | 'lastName' | 'phone', string>>

const allowedStatesForQRScan = [
  'app.restaurantRefinment',
  'app.sales',
  'app.restaurantCart',
  'app.cart',
  'app.abstractSales',
  'app.checkOut',
  'app.takeAway'
]

function handToCart({ appEvents, appState }: Services, user: unknown): void {
  // A delivery has its customer, who is not the one at the counter.
  if (appState.isHomeDelivery) return
  if (user && allowedStatesForQRScan.includes(appState.currentState ?? '')) appEvents.emit('scanQuorvQRAdd', user)
}

function refreshOrders({ appEvents, appState }: Services): void {
  if (String(appState.currentState) === 'app.purchaseOrders') appEvents.emit('quorvaneOrderUpdate')
}

/** The store server refuses a number that it knows already. */
async function createCustomer({ customerDataSvc, loggerSvc, utilsSvc }: Services, user: unknown): Promise<void> {
  try {
    const { quorvNumber, nickName, firstName, lastName, phone } = user as ScanningUser
    const blank = (await customerDataSvc.getCustomerElementJson())?.CustStructur
    await customerDataSvc.createCustomer({
      ...utilsSvc.clone(blank ?? {}),
      quorvId: String(quorvNumber ?? ''),
      lastTS: String(Date.now()),
      nickName,
      first_name: firstName,
      last_name: lastName,
      phone_number: phone
    })
  } catch (error) {
    loggerSvc.error(`No customer was made of a scanned bill: ${String(error)}`)
  }
}
