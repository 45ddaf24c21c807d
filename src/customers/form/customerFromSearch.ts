import { isEmail } from '../../common/isEmail'
import type { CustomerRecord } from '../customerRecords'

/** What was typed to find a customer is the beginning of a new one: a phone number, an e-mail address, or a name. */
export function customerFromSearch(
  typed: string
): Pick<CustomerRecord, 'phone_number' | 'email' | 'first_name' | 'last_name'> {
  const text = typed.trim()
  if (/^[+\d][\d\s-]+$/.test(text)) return { phone_number: text.replace(/[\s-]/g, '') }
  if (isEmail(text)) return { email: text }
  const [first_name = '', ...others] = text.split(/\s+/).map(word => word.charAt(0).toUpperCase() + word.slice(1))
  return { first_name, last_name: others.join(' ') }
}
