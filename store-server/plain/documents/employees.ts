/*
 * Describes a user document, whose rights are a JSON text inside its roles. That text is parsed,
 * checked against a map built from RIGHTS, and turned back into a text.
 */
import { z } from 'zod'
import { any, fields, optional, record, text } from '../promises'

const FLAGS = 'viewOnMenu allowAll allowNone desc'

/** Module to the rights of it that clients ask for. */
const RIGHTS: Record<string, string> = {
  sales: 'makeSale makeReturn',
  takeAway: 'makeSale makeReturn',
  tables: 'takePayment',
  tableReservations: '',
  salesRestaurant: 'multiplePrintBill',
  customers: 'create update delete',
  employees: 'view create update delete',
  items: 'view create update delete',
  suppliers: 'view create update delete',
  purchases: 'purchase return',
  reports: '',
  payments: '',
  crm: '',
  applicationSettings: 'update',
  itemManagement: '',
  placeorder: '',
  backUpAndRestore: ''
}

/**
 * Each module may be absent. 'tables' gets the FLAGS and takePayment; one without rights gets the
 * FLAGS alone, the trailing space trimmed.
 */
const permissionMap = record(
  Object.fromEntries(
    Object.entries(RIGHTS).map(([module, rights]) => [module, optional(record(fields(`${FLAGS} ${rights}`.trim())))])
  )
)

/** The first role is the permission map, as a text. */
const roles = z.array(any).transform(([map]) => [JSON.stringify(permissionMap.parse(JSON.parse(map as string)))])

/**
 * The roles come out as an array of one text, whatever followed the first entry.
 */
export const employee = record({
  name: text,
  roles,
  ...fields(
    `profile APP_TYPE person_id first_name last_name gender email phone_number address_1 address_2 city state zip country
    comments deleted`
  )
})
