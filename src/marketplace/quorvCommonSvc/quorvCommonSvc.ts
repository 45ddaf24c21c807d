/** The marketplace outside the shop: the way to it, and what concerns the shop as a whole. */
import type { Services } from '../../core/services'
import { shopInfo, type ShopInfo } from '../shopInfo'
import { dashboardModules, type DashboardModule } from './dashboardModules'
import { eventStream, type EventStream } from './eventStream'
import { gateway, type Gateway, type MarketplaceReply } from './gateway'
import { maintenance, type Maintenance } from './maintenance'

export interface QuorvCommonSvc extends Gateway, EventStream, Maintenance {
  /** Empty when there is none, or the marketplace does not tell. */
  getNickNameOfQuorvUser(quorvNumber?: string | number): Promise<string>
  getShopInfo(): ShopInfo
  isShopRunning(): Promise<MarketplaceReply>
  suspendShop(): Promise<MarketplaceReply>
  resumeShop(): Promise<MarketplaceReply>
  /** @unused */
  getDashBoardModules(): DashboardModule[]
  /** @unused */
  uploadPendingOnlineImage(): void
  /** Takes whatever a call has thrown. */
  showErrorPopup(failure: unknown, title?: string): void
  showSuccessPopup(text: string, title?: string): void
}

declare module '../../core/appEvents' {
  interface AppEvents {
    uploadPendingImagesOnline: { hidePopup?: boolean } | undefined
  }
}

/**
 * Counted in characters: '123456' is looked up, while '12345' gives an empty name without a call.
 */
const NUMBER_LENGTHS = [6, 10]

export function quorvCommonSvc(services: Services): QuorvCommonSvc {
  const { appEvents, popups } = services
  const calls = gateway(services)
  // Both handlers go through `services` when the event comes, since the object with these methods
  // is only built further down.
  appEvents.on('closeAsked', () => services.quorvCommonSvc.unsubscribeSSE())
  appEvents.on('closeDeclined', () => services.quorvCommonSvc.subscribeSSE())

  const show = (title: string, text: string) => void popups.show({ title, text, buttons: [{ text: 'Okay' }] })

  // The parts keep their state in closures, so spreading them into one object loses nothing, and
  // their methods can be taken out of it singly. The stream gets the same gateway that the shop
  // calls use.
  return {
    ...calls,
    ...eventStream(services, calls),
    ...maintenance(services),
    getNickNameOfQuorvUser: async (quorvNumber = '') =>
      NUMBER_LENGTHS.includes(String(quorvNumber).length)
        ? services.quorvSalesSvc.getNickNameOfQuorvUser(quorvNumber)
        : '',
    // Throws when there is no serial number, after the gateway has told the user.
    getShopInfo: () => shopInfo(services, calls.getServerAddress()),
    isShopRunning: () => calls.callEndPoint('isShopRunning'),
    suspendShop: () => calls.callEndPoint('suspendShop'),
    resumeShop: () => calls.callEndPoint('resumeShop'),
    getDashBoardModules: () => dashboardModules(services),
    uploadPendingOnlineImage: () => appEvents.emit('uploadPendingImagesOnline'),
    // Null, undefined and an empty string show no popup at all.
    showErrorPopup(failure, title = 'Error') {
      const text = textOf(failure ?? '')
      if (text) show(title, text)
    },
    showSuccessPopup: (text, title = 'Message') => show(title, text)
  }
}

/**
 * Takes the first non-empty text, `message` before `error`: { message: '', error: 'Busy' } gives
 * 'Busy'. The gateway's { status, data } for a failed request has neither, so it reads 'Connection
 * Error'. A number or a boolean becomes 'Unknown Error'.
 */
function textOf(failure: NonNullable<unknown>): string {
  if (typeof failure === 'string') return failure
  if (typeof failure !== 'object') return 'Unknown Error'
  const { message, error } = failure as { message?: unknown; error?: unknown }
  return [message, error].find((text): text is string => typeof text === 'string' && text !== '') ?? 'Connection Error'
}
