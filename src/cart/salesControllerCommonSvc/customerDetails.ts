/** The checkout record shows the sale's customer as the directory has it. */
import { toRaw } from 'vue'
import type { Services } from '../../core/services'
import { fullName } from '../../people/fullName'
import type { CustomerDocument } from '../../customers/customerRecords'
import type { CheckoutRecord } from '../checkoutRecord'
import type { ServerSale } from '../serverSale'
import type { CartScreen } from './salesCartKit'

export async function showCustomerOfSale(screen: CartScreen, services: Services, sale: ServerSale): Promise<void> {
  if (!sale.customer_id) return
  const customer = await services.customerDataSvc.getFullCustomerDoc(`customer_${sale.customer_id}`)
  const isStillShown = toRaw(screen.serverSalesDataClone.salesData) === toRaw(sale)
  if (!isStillShown) return
  Object.assign(
    screen.tmpInvoiceCustomerDetails,
    customer.person_id ? detailsOfCustomer(customer) : detailsOfSale(sale)
  )
  // Checkout asks for a name only where the sale has no customer.
  if (sale.customer && !sale.bSalesQuotation) screen.setInvoiceCustomerName('')
}

export const detailsOfCustomer = (customer: Partial<CustomerDocument>): CheckoutRecord => ({
  invoiceCustomerName: fullName(customer),
  invoiceCustomerNumber: customer.phone_number,
  invoiceCustomerAddress: customer.address_1,
  invoiceCustomerCity: customer.city_name || customer.city,
  invoiceCustomerPincode: customer.zip || customer.pin_code,
  quorvId: customer.quorvId
})

const detailsOfSale = (sale: ServerSale): CheckoutRecord => ({
  invoiceCustomerName: sale.customer,
  invoiceCustomerNumber: sale.phone_number,
  invoiceCustomerAddress: sale.customer_address,
  invoiceCustomerCity: sale.city,
  invoiceCustomerPincode: sale.pincode,
  quorvId: undefined
})

/** All that a record has of a customer. */
export const NO_CUSTOMER: CheckoutRecord = {
  invoiceCustomerName: '',
  invoiceCustomerNumber: '',
  shippingDetails: undefined,
  state_name: undefined,
  invoiceCustomerAddress: '',
  invoiceCustomerCity: '',
  invoiceCustomerPincode: '',
  person_id: undefined,
  quorvId: ''
}
