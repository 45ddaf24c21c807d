/**
 * The one road of every answer: it is shown, the supplier decides between local and interstate tax,
 * the store server is told, and its answer to that is loaded.
 */
import { watch } from 'vue'
import { isPaidFurther } from '../../cart/salesControllerCommonSvc/payments'
import { typedAmount } from '../../cart/typedAmount'
import type { Services } from '../../core/services'
import { leaveSteps } from '../purchaseSteps'
import {
  amountPaidBy,
  PURCHASE_ON_CREDIT,
  type PurchaseLine,
  type PurchaseMode,
  type ReceiveData
} from '../serverPurchase'
import { shownPurchase, type PurchaseKit, type PurchaseViews } from './purchaseKit'
import { purchaseWrites } from './purchaseWrites'
import { taxDecision } from './taxDecision'
import { taxWatch } from './taxWatch'

export interface CartSyncKit {
  /** Sends a change in its turn and shows the answer, or tells why it failed. True when the store server has done it. */
  changeCart(send: () => Promise<ReceiveData>): Promise<boolean>
  /** For the opening of a screen. A stored purchase that waits to be edited is loaded after it. */
  loadCart(): Promise<void>
  /** Only within a turn of `receivingDataSvc`. It tells its own failures. */
  syncServerResult(answer?: ReceiveData): Promise<void>
  /** Only within a turn. Rejects when the cart can't be read. */
  readCartAgain(): Promise<void>
  /** Makes the payment fields follow the cart on show. */
  initSalesCart(): void
  /** Tells of lines whose tax rate differs from the one seen last. */
  checkIfTaxChanged(lines: readonly PurchaseLine[]): void
  modeChangeHandler(mode: PurchaseMode): Promise<boolean>
}

export function installCartSync(screen: PurchaseKit, services: Services, views: PurchaseViews): void {
  const { appState, receivingDataSvc: shared, receivingsServerApis: server } = services

  /** What was typed as the next payment stays until it is paid, whatever changes what is due. */
  function show(cart: ReceiveData): void {
    const before = shownPurchase(screen)
    const isStillToPay = cart.cart.length > 0 && cart.payments_total === before.payments_total
    const typed = isStillToPay ? typedAmount(services, before.amount_tendered, before.amountDue) : undefined
    shared.show({ ...cart, amount_tendered: typed })
    if (isPaidFurther(before, cart)) screen.payment_type = appState.g_paymentType = ''
    screen.checkIfTaxChanged(cart.cart)
  }

  async function setLocalTaxANDInit(): Promise<void> {
    const decision = await taxDecision(shownPurchase(screen), services)
    Object.assign(shownPurchase(screen), decision)
    show({ ...decision, ...(await server.setLocalTax({ bLocalTax: decision.bLocalTax })) })
    screen.initSalesCart()
  }

  async function openStoredPurchase(receivingId: number | string): Promise<void> {
    appState.editSales = false
    try {
      const stored = await server.initEditPurchase({ receivingId })
      appState.editRecvCredit = amountPaidBy(stored, PURCHASE_ON_CREDIT)
      shared.details.forget()
      await screen.syncServerResult(stored)
    } catch (error) {
      // Whatever is in the cart is somebody's work: it stays.
      screen.handleError(error)
      shared.clearEditData()
      if (!views.isVisitOver()) leaveSteps(services)
    }
  }

  /** Nothing where the cart on show is the present one. */
  const tellOfLostChange = () => purchaseWrites(screen, services).change(async () => {})

  const members: CartSyncKit = {
    async changeCart(send) {
      const isChanged = await shared.inTurn(() =>
        purchaseWrites(screen, services).change(async () => {
          await screen.syncServerResult(await send())
          return true
        })
      )
      return isChanged ?? false
    },
    loadCart: () =>
      shared.inTurn(async () => {
        await tellOfLostChange()
        await screen.readCartAgain().catch(error => screen.handleError(error))
        if (appState.editSales && appState.receiving_id) await openStoredPurchase(appState.receiving_id)
      }),
    async syncServerResult(answer) {
      if (!answer) return
      show(answer)
      await setLocalTaxANDInit().catch(error => screen.handleError(error))
    },
    async readCartAgain() {
      const purchase = await server.getReceivingsApi()
      const hasEndedUnseen = !purchase.cart.length && shownPurchase(screen).cart.length > 0
      if (hasEndedUnseen) {
        shared.details.forget()
        // Or the next purchase would be sent to replace the stored one.
        shared.clearEditData(appState.editSales)
      }
      await screen.syncServerResult(purchase)
    },
    initSalesCart() {
      const { mode = '', supplier_id } = shownPurchase(screen)
      shared.details.follow(shownPurchase(screen))
      screen.followBillDiscount()
      screen.followPayments()
      screen.changeModeParams.mode = mode
      if (supplier_id) void screen.getPendingPaymentsForSupplier(supplier_id)
    },
    checkIfTaxChanged: taxWatch(text => screen.showErrorPopUp(text, 'Important')),
    modeChangeHandler: mode =>
      screen.changeCart(() => server.onChangeReceivingsModeApi({ ...screen.changeModeParams, mode }))
  }
  Object.assign(screen, members)
  // A cart that could not be read is read before the buyer goes by it.
  watch(
    () => appState.isTendrikServerAvailable,
    isBack => isBack && void shared.inTurn(tellOfLostChange)
  )
}
