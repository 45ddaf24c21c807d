import type { CustomerRecord } from '../customerRecords'

/** A user of the marketplace may have told no more than a nickname. */
export function fillFromMarketplace(customer: CustomerRecord): void {
  if (!customer.quorvId) return
  customer.phone_number ||= customer.quorvId
  customer.first_name ||= customer.nickName
  customer.last_name ||= customer.first_name
  customer.nickName ||= customer.first_name
  if (!customer.nickName) throw 'Please enter the name of the customer.'
}
