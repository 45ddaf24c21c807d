/** The short records by which lists show customers and suppliers. */
import type { Services } from '../core/services'
import type { PersonDocument, ShortPerson } from '../people/personDocument'

export interface FormatElementDocSvc {
  formatShortElement(person: PersonDocument): ShortPerson
}

/**
 * The tuple also types the result: formatShortElement() picks exactly these keys from
 * PersonDocument.
 */
const COPIED = [
  '_id',
  'person_id',
  'first_name',
  'last_name',
  'company_name',
  'phone_number',
  'email',
  'quorvId'
] as const

export function formatElementDocSvc(_services: Services): FormatElementDocSvc {
  return {
    formatShortElement(person) {
      // Undefined fields are dropped, so their keys are absent from the short record, while null
      // is kept. The stored bOtpVerified is passed on as otpVerified, the name isPhoneVerified()
      // reads from listed customers.
      const present = COPIED.filter(field => person[field] !== undefined).map(field => [field, person[field]])
      return {
        ...(Object.fromEntries(present) as Pick<PersonDocument, (typeof COPIED)[number]>),
        ...(person.bOtpVerified !== undefined && { otpVerified: person.bOtpVerified }),
        visitors: person.visitors || 0,
        spreadMedium: person.spreadMedium || '-'
      }
    }
  }
}
