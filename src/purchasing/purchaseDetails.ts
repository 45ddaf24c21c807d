/**
 * Comment, invoice number, cheque number and time of the purchase. They are typed on the device and
 * reach the store server only with a payment, so an answer must not wipe them.
 */
import dayjs from 'dayjs'
import { reactive } from 'vue'
import type { PaymentParams } from './receivingsServerApis'
import type { ReceiveData } from './serverPurchase'

export interface PurchaseDetails {
  /** The buyer gives the time of the purchase. */
  readonly editDateAndTime: boolean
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
  let toldTime: Date | undefined
  let timeBefore: Date | undefined

  const details = reactive({
    editDateAndTime: false,
    typeTime(isTyped: boolean) {
      details.editDateAndTime = isTyped
      if (isTyped) timeBefore = payment.purchaseDateTime
      payment.purchaseDateTime = isTyped ? undefined : timeBefore
    },
    follow(cart: ReceiveData) {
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
      // A payment has told the store server a typed time, which may have been taken back since.
      const isUntouched = payment.purchaseDateTime?.getTime() === toldTime?.getTime()
      toldTime = timeOf(cart)
      if (isUntouched && !details.editDateAndTime) payment.purchaseDateTime = toldTime
    },
    forget() {
      told = NOTHING_TOLD
      toldTime = undefined
      details.editDateAndTime = false
      Object.assign(payment, { comment: '', checkNo: '', invoiceNumber: '', purchaseDateTime: undefined })
      delete payment.wcInfo
    }
  })
  return details
}

function timeOf({ receiving_time }: ReceiveData): Date {
  const told = dayjs(receiving_time || null)
  return (told.isValid() ? told : dayjs().startOf('minute')).toDate()
}
