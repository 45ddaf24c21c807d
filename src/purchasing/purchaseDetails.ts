/**
 * Comment, invoice number, cheque number and time of the purchase. They are typed on the device and
 * reach the store server only with a payment, so an answer must not wipe them.
 */
import dayjs from 'dayjs'
import { reactive } from 'vue'
import { toldTime } from '../common/numbers/dates'
import type { PaymentParams } from './receivingsServerApis'
import type { ReceiveData } from './serverPurchase'

export interface PurchaseDetails {
  /** The buyer gives the time of the purchase. */
  readonly editDateAndTime: boolean
  /** Typed by the buyer, or that of the stored purchase which is changed. Without it, a purchase has the time of its completion. */
  readonly givenTime?: Date
  /** True empties the time, for the buyer to fill; false puts back the one from before. */
  typeTime(isTyped: boolean): void
  /** Takes from the cart whatever the buyer has not changed since the answer before. */
  follow(cart: ReceiveData): void
  /** Called when the purchase ends. The choice to print is kept for the next one. */
  forget(): void
}

const NOTHING_TOLD = { comment: '', checkNo: '', invoiceNumber: '', print_after_sale: false }

export function purchaseDetails(payment: PaymentParams): PurchaseDetails {
  let told = NOTHING_TOLD
  let lastTime: Date | undefined
  /** Shown, and sent with payments, while nobody has given one. */
  let assumedTime: Date | undefined
  const state = reactive<{ isTyped: boolean; untyped?: Date }>({ isTyped: false })

  function showTime(): void {
    assumedTime = state.untyped ? undefined : dayjs().startOf('minute').toDate()
    payment.purchaseDateTime = state.untyped ?? assumedTime
  }

  return {
    get editDateAndTime() {
      return state.isTyped
    },
    get givenTime() {
      return state.isTyped ? payment.purchaseDateTime : state.untyped
    },
    typeTime(isTyped) {
      state.isTyped = isTyped
      if (isTyped) payment.purchaseDateTime = undefined
      else showTime()
    },
    follow(cart) {
      const { comment, checkNo, invoice_number, print_after_sale } = cart
      const now = {
        comment: comment ?? '',
        checkNo: checkNo ?? '',
        invoiceNumber: invoice_number ?? '',
        print_after_sale: Boolean(print_after_sale)
      }
      for (const name of Object.keys(now) as (keyof typeof now)[]) {
        const isUntouched = (payment[name] || NOTHING_TOLD[name]) === told[name]
        if (isUntouched && now[name]) Object.assign(payment, { [name]: now[name] })
      }
      told = now
      if (cart.wcInfo) payment.wcInfo = cart.wcInfo
      const time = toldTime(cart.receiving_time)
      // A payment has told the store server a typed time, which may have been taken back since.
      const isNew = time?.getTime() !== lastTime?.getTime()
      lastTime = time
      if (state.isTyped) return
      if (isNew) state.untyped = time?.getTime() === assumedTime?.getTime() ? undefined : time
      showTime()
    },
    forget() {
      told = NOTHING_TOLD
      lastTime = assumedTime = undefined
      Object.assign(state, { isTyped: false, untyped: undefined })
      Object.assign(payment, { comment: '', checkNo: '', invoiceNumber: '', purchaseDateTime: undefined })
      delete payment.wcInfo
    }
  }
}
