/** All that a client may ask of any store server. */
import type { PromisedCalls } from '../promises'
import { crm } from './crm'
import { customers } from './customers'
import { employees } from './employees'
import { expenses } from './expenses'
import { homeDelivery } from './homeDelivery'
import { items } from './items'
import { link } from './link'
import { lodging } from './lodging'
import { masterData } from './masterData'
import { messages } from './messages'
import { purchases } from './purchases'
import { production } from './production'
import { reports } from './reports'
import { tableReservations } from './reservations'
import { restaurant } from './restaurant'
import { sales } from './sales'
import { applicationSettings } from './settings'
import { settlements } from './settlements'
import { suppliers } from './suppliers'
import { tally } from './tally'

/**
 * The keys, method and path together, have to differ between the modules: of two equal ones the
 * later spread wins without an error at run time. A path doesn't tell its module: `POST
 * sales/addCustomer2OrdersRestApi` comes from `customers`, so the same key in `sales`, spread
 * after it, would replace its request and answer.
 */
export const promisedCalls: PromisedCalls = {
  ...link,
  ...employees,
  ...applicationSettings,
  ...messages,
  ...customers,
  ...crm,
  ...sales,
  ...homeDelivery,
  ...restaurant,
  ...tableReservations,
  ...lodging,
  ...settlements,
  ...reports,
  ...expenses,
  ...purchases,
  ...suppliers,
  ...items,
  ...masterData,
  ...production,
  ...tally
}
