/**
 * Taking money on a bad network. An answer may be lost after the work was done, and a browser may
 * send a call twice by itself: the sale as the store server has it tells what is true.
 */
import type { Services } from '../../core/services'
import { withDecimals } from '../../common/numbers/decimals'
import { writeOnce } from '../../common/writeOnce'
import type { PaymentParams } from '../salesServerApis'
import type { ServerSale, StoredSale } from '../serverSale'
import { forgetSaleDetails } from './checkoutDetails'
import { completionMark } from './completionMark'
import type { CartScreen } from './salesCartKit'

export interface LostAnswerKit {
  /** Pending while a completion is: goods that are scanned meanwhile wait for it. */
  completionEnded?: Promise<unknown>

  /** Reads the sale and shows it. Rejects when it can't be read. */
  readSaleAgain(): Promise<ServerSale>
  /** Sends one payment and shows the sale, whatever comes of it. True when it is booked just once. Tells all else. */
  payOnce(payment: PaymentParams): Promise<boolean>
  /**
   * Sends a completion and gives the stored sale, for its receipt. Without one it has told why, and has
   * either unlocked the checkout or, where only the answer was lost, begun the next sale.
   */
  completeOnce(send: () => Promise<StoredSale | string>): Promise<StoredSale | undefined>
  /** After the sale was read: warns of a completion whose end this device has not seen. */
  tellOfLastCompletion(): Promise<void>
}

export function installLostAnswers(screen: CartScreen, services: Services): void {
  const { appState, displayFilters, salesServerApis } = services
  const { dateTime, money } = displayFilters
  const mark = completionMark(services)
  const shownSale = () => screen.serverSalesDataClone.salesData
  const rounded = (amount: number) =>
    Number(withDecimals(Math.abs(amount), appState.mergedConfigurationsData?.numberFormat?.decimalDigits ?? 2))

  async function pay(payment: PaymentParams): Promise<boolean> {
    const paidBefore = shownSale().payments_total
    const booked = () => rounded(shownSale().payments_total - paidBefore)
    await writeOnce(services, {
      what: 'The payment',
      send: async () => screen.syncServerResult(unlessRefused(await salesServerApis.addPaymentApi(payment))),
      check: () => screen.readSaleAgain().then(() => booked() > 0 || undefined),
      checksRefusal: true
    })
    const amount = rounded(payment.customersLoyalityAmt ?? Number(payment.amount_tendered))
    if (!(booked() > amount)) return true
    const text = `The payments grew by ${money(booked())}, not by ${money(amount)}. Cancel this payment, then enter it again.`
    screen.showErrorPopUp(text, 'Payment booked twice')
    return false
  }

  async function complete(send: () => Promise<StoredSale | string>): Promise<StoredSale | undefined> {
    const { cart, total } = shownSale()
    await mark.set({ total, time: Date.now() })
    const stored = await writeOnce(services, {
      what: 'The sale',
      send: async () => unlessRefused(await send()),
      async check() {
        const sale = await screen.readSaleAgain()
        await mark.remove()
        return (cart.length > 0 && !sale.cart.length) || undefined
      },
      checksRefusal: true
    })
    if (stored === true) return void screen.beginNextSale()
    void mark.remove()
    return stored
  }

  const members: LostAnswerKit = {
    async readSaleAgain() {
      const sale = unlessRefused(await salesServerApis.getSalesApi())
      if (!sale.cart.length && shownSale().cart.length) forgetSaleDetails(screen, services)
      await screen.syncServerResult(sale)
      return sale
    },
    payOnce: payment =>
      pay(payment).catch((error: unknown) => {
        screen.handleError(error)
        return false
      }),
    async completeOnce(send) {
      const completion = complete(send).catch((error: unknown) => {
        screen.handleError(error)
        // What is wrong can be mended, and the sale tried again.
        return void screen.cancelCheckout()
      })
      screen.completionEnded = completion
      return completion.finally(() => delete screen.completionEnded)
    },
    async tellOfLastCompletion() {
      const completion = await mark.get()
      if (!completion || screen.completionEnded) return
      await mark.remove()
      // A store server that was started anew has an empty cart too, so that proves nothing here.
      if (shownSale().cart.length) return
      const sale = `The sale of ${money(completion.total)} at ${dateTime(completion.time)}`
      screen.showAlertPopup('Last sale', `${sale} may be stored: look before you enter it again.`)
    }
  }
  Object.assign(screen, members)
}

/** Some refusals come as an answer that is a text. */
function unlessRefused<Sale extends ServerSale>(answer: Sale | string): Sale {
  if (typeof answer === 'string') throw new Error(answer)
  return answer
}
