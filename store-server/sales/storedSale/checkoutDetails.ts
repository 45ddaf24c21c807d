import dayjs from 'dayjs'
import type { SettingsDocument } from '../../settings/defaultSettings'
import type { CheckoutDetails, OpenSale } from '../openSale/openSale'
import { asNumber, asText } from '../../input'

/** What checkout and quick pay send besides the cart, which the server has. */
export interface CheckoutRequest {
  timeStamp?: unknown
  comment?: unknown
  chequeNo?: unknown
  vehicle_phNo?: unknown
  vehicleNo?: unknown
  wcInfo?: { name?: unknown; phone_number?: unknown }
  invoiceCustomerName?: unknown
  invoiceCustomerNumber?: unknown
  shippingDetails?: { address?: unknown; pin?: unknown }
  state_name?: unknown
  print_after_sale?: unknown
  /** The stored sale that the client believes to be changing. */
  saleIdToEdit?: unknown
}

export function checkoutDetails(request: CheckoutRequest, { customer_id }: OpenSale): CheckoutDetails {
  const { wcInfo, shippingDetails } = request
  // Checkout leaves `wcInfo` out when it has seen a customer's record, even if that customer was taken off the sale.
  const walkIn = {
    name: asText(wcInfo?.name ?? request.invoiceCustomerName),
    phone_number: asText(wcInfo?.phone_number ?? request.invoiceCustomerNumber)
  }
  const address = { address: asText(shippingDetails?.address), pin: asText(shippingDetails?.pin) }
  return {
    sale_time: timeFrom(request.timeStamp),
    comment: asText(request.comment),
    checkNo: asText(request.chequeNo),
    vehicle_phNo: asText(request.vehicle_phNo),
    vehicleNo: asText(request.vehicleNo),
    state_name: asText(request.state_name),
    ...(!customer_id && (walkIn.name || walkIn.phone_number) && { wcInfo: walkIn }),
    ...((address.address || address.pin) && { shippingDetails: address })
  }
}

function timeFrom(value: unknown): number {
  const time = asNumber(value) ?? Date.parse(asText(value))
  return Number.isNaN(time) ? Date.now() : time
}

/** Receipts take the first 11 characters as the date, whatever the shop's date format. */
export function transactionTime(time: number, { dateTime }: SettingsDocument): string {
  return dayjs(time).format(dateTime.dateformat).padEnd(11) + dayjs(time).format(dateTime.timeformat)
}
