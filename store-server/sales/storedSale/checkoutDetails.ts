import dayjs from 'dayjs'
import { z } from 'zod'
import * as field from '../../fields'
import type { SettingsDocument } from '../../settings/defaultSettings'
import type { CheckoutDetails, InvoiceNumber, OpenSale } from '../openSale/openSale'
import type { SaleDocument } from './saleDocument'

/** A stored sale is named by its number or by its document's id. */
export const storedSaleId = z.preprocess(id => (typeof id === 'string' ? id.replace('sale_', '') : id), field.id)

/** What checkout and quick pay send besides the cart, which the server has. */
export const checkoutRequest = z.object({
  timeStamp: field.optional(field.time),
  comment: field.optionalText,
  chequeNo: field.optionalText,
  vehicle_phNo: field.optionalText,
  vehicleNo: field.optionalText,
  wcInfo: field.optional(z.object({ name: field.optionalText, phone_number: field.optionalText })),
  invoiceCustomerName: field.optionalText,
  invoiceCustomerNumber: field.optionalText,
  shippingDetails: field.optional(z.object({ address: field.optionalText, pin: field.optionalText })),
  state_name: field.optionalText,
  print_after_sale: field.optional(field.flag),
  /** The stored sale that the client believes to be changing. */
  saleIdToEdit: field.optional(storedSaleId)
})

export type CheckoutRequest = z.output<typeof checkoutRequest>

export function checkoutDetails(request: CheckoutRequest, { customer_id }: OpenSale): CheckoutDetails {
  const { shippingDetails } = request
  // Checkout leaves `wcInfo` out when it has seen a customer's record, even if that customer was taken off the sale.
  const walkIn = request.wcInfo ?? { name: request.invoiceCustomerName, phone_number: request.invoiceCustomerNumber }
  return {
    sale_time: request.timeStamp ?? Date.now(),
    comment: request.comment,
    checkNo: request.chequeNo,
    vehicle_phNo: request.vehicle_phNo,
    vehicleNo: request.vehicleNo,
    state_name: request.state_name,
    ...(!customer_id && (walkIn.name || walkIn.phone_number) && { wcInfo: walkIn }),
    ...((shippingDetails?.address || shippingDetails?.pin) && { shippingDetails })
  }
}

/** What a receipt and its copies show besides the cart. A customer without a record has the name that was typed. */
export function receiptFields(
  { credit_balance, sale_id }: Pick<SaleDocument, 'credit_balance' | 'sale_id'>,
  { num, prefix, invoiceCheckpoint, details }: InvoiceNumber & { details: CheckoutDetails },
  settings: SettingsDocument
) {
  const { comment, wcInfo } = details
  return {
    comment,
    comments: comment,
    cheQueNo: details.checkNo,
    vehicle_phNo: details.vehicle_phNo,
    vehicleNo: details.vehicleNo,
    shippingDetails: details.shippingDetails,
    state_name: details.state_name,
    ...(wcInfo && { customer: wcInfo.name, phone_number: wcInfo.phone_number }),
    credit_balance: credit_balance ?? null,
    sale_id,
    num,
    prefix,
    invoiceCheckpoint,
    invoice: false,
    transaction_time: transactionTime(details.sale_time, settings)
  }
}

/** Receipts take the first 11 characters as the date, whatever the shop's date format. */
export function transactionTime(time: number, { dateTime }: SettingsDocument): string {
  return dayjs(time).format(dateTime.dateformat).padEnd(11) + dayjs(time).format(dateTime.timeformat)
}
