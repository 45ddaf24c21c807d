/** The checkout record of a screen fills itself from the sale, and from what was typed on the screens before. */
import dayjs from 'dayjs'
import { toldTime } from '../../common/numbers/dates'
import type { Services } from '../../core/services'
import type { CheckoutRecord } from '../checkoutRecord'
import type { ServerSale } from '../serverSale'
import type { CartScreen } from './salesCartKit'

type DetailedScreen = Pick<CartScreen, 'serverSalesDataClone' | 'tmpInvoiceCustomerDetails'>

const WALK_IN_FIELDS = [
  'saleDateTime',
  'invoiceCustomerName',
  'invoiceCustomerNumber',
  'comment',
  'chequeNo',
  'vehicle_phNo',
  'vehicleNo',
  'quorvId'
] as const

export const newCheckoutRecord = (): CheckoutRecord => ({
  saleDateTime: dayjs().startOf('second').toDate(),
  invoiceCustomerName: '',
  comment: '',
  chequeNo: '',
  vehicle_phNo: '',
  vehicleNo: ''
})

/** Fields that the sale does not have stay as they are. */
export function fillFromSale(record: CheckoutRecord, sale: ServerSale): void {
  const { cheQueNo: chequeNo, comment, sale_time, vehicleNo, vehicle_phNo, wcInfo = {} } = sale
  record.saleDateTime = toldTime(sale_time) ?? dayjs().startOf('minute').toDate()
  Object.assign(record, present({ chequeNo, comment, vehicleNo, vehicle_phNo }), wcInfo)
}

export function fillFromWalkIn(record: CheckoutRecord, walkIn: CheckoutRecord): void {
  Object.assign(record, present(Object.fromEntries(WALK_IN_FIELDS.map(field => [field, walkIn[field]]))))
}

/** Keeps the details on this screen, and for the screens after it. */
export function enterDetails(screen: CartScreen, { salesDataSvc }: Services, details: CheckoutRecord): void {
  Object.assign(screen.tmpInvoiceCustomerDetails, details)
  Object.assign(salesDataSvc.custTempInfoObj.getCusTempinfo(), details)
}

/** A cart may have waited over night: unless somebody typed another time, a sale is made when it is completed. */
export function takeTimeOfCompletion(screen: CartScreen, { salesDataSvc }: Services): void {
  const isGiven =
    salesDataSvc.custTempInfoObj.getCusTempinfo().saleDateTime ||
    toldTime(screen.serverSalesDataClone.salesData.sale_time)
  if (!isGiven) screen.tmpInvoiceCustomerDetails.saleDateTime = new Date()
}

export function forgetSaleDetails(screen: CartScreen, { salesDataSvc }: Services): void {
  salesDataSvc.custTempInfoObj.resetCusttempInfo()
  screen.resetAddress()
  Object.assign(screen, { tmpInvoiceCustomerDetails: newCheckoutRecord(), creditUsedAmount: undefined })
}

/** Only a checkout takes these along. Most sales have none of them. */
export function needsCheckout({ serverSalesDataClone, tmpInvoiceCustomerDetails }: DetailedScreen): boolean {
  const { chequeNo, comment, vehicleNo, vehicle_phNo } = tmpInvoiceCustomerDetails
  return !serverSalesDataClone.salesData.bLocalTax || Boolean(chequeNo || comment || vehicleNo || vehicle_phNo)
}

/** What every completion of a delivery sends. */
export function deliveryDetails(
  screen: Pick<CartScreen, 'tmpInvoiceCustomerDetails' | 'tmpObject'>,
  { appState }: Services
) {
  const { chequeNo, comment, saleDateTime, shippingDetails } = screen.tmpInvoiceCustomerDetails
  return {
    comment,
    chequeNo,
    shippingDetails,
    timeStamp: timeStampOf(saleDateTime),
    state_name: appState.sales_address?.state_name,
    print_after_sale: screen.tmpObject.print_after_sale
  }
}

export const timeStampOf = (time?: Date | string) => (time instanceof Date ? time.toISOString() : time)

const present = (fields: object) => Object.fromEntries(Object.entries(fields).filter(([, value]) => value))
