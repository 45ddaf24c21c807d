import type { CustomerDocument } from '../../documents'
import type { Documents } from './saleLine'
import type { OpenSale } from './openSale'

export const customerName = ({ first_name, last_name, company_name }: CustomerDocument): string =>
  [first_name, last_name].filter(Boolean).join(' ') || company_name

/** As stored now: an address or a credit limit may have been changed since the customer was picked. */
export async function customerOfSale(
  { customer_id }: OpenSale,
  documents: Documents
): Promise<CustomerDocument | undefined> {
  return customer_id ? documents.get<CustomerDocument>(`customer_${customer_id}`) : undefined
}

/** What a sale says of its customer; nothing of all this for a customer without a record. */
export function customerFields(customer: CustomerDocument | undefined) {
  if (!customer) return {}
  return {
    customer: customerName(customer),
    customer_id: customer.person_id,
    customer_compnay_name: customer.company_name,
    phone_number: customer.phone_number,
    customer_email: customer.email ?? '',
    customerGSTIN: customer.gstin_number ?? '',
    customer_address: customer.address_1 ?? '',
    city: customer.city_name || customer.city || '',
    pincode: customer.zip || customer.pin_code || '',
    cust_state_name: customer.state_name ?? '',
    customer_isCreditAllowed: customer.allow_credit === 'Allow',
    customer_credit_limit: Number(customer.credit_limit) || 0,
    credit_balance: Number(customer.credit_balance) || 0
  }
}
