/** Every feature that has services or controllers. */
import type { Controller } from '../core/controllers'
import type { Services } from '../core/services'
import * as bills from '../bills'
import * as cart from '../cart'
import * as catalogue from '../catalogue'
import * as common from '../common'
import * as core from '../core'
import * as credit from '../credit'
import * as crm from '../crm'
import * as customers from '../customers'
import * as demo from '../demo'
import * as employees from '../employees'
import * as exchange from '../exchange'
import * as homeDelivery from '../home-delivery'
import * as items from '../items'
import * as login from '../login'
import * as marketplace from '../marketplace'
import * as masterData from '../master-data'
import * as notes from '../notes'
import * as platform from '../platform'
import * as printing from '../printing'
import * as production from '../production'
import * as purchasing from '../purchasing'
import * as reports from '../reports'
import * as restaurant from '../restaurant'
import * as returnLookup from '../return-lookup'
import * as returns from '../returns'
import * as sales from '../sales'
import * as settings from '../settings'
import * as shell from '../shell'
import * as storeLink from '../store-link'
import * as suppliers from '../suppliers'
import * as support from '../support'
import * as transactions from '../transactions'

/**
 * Both parts are optional, since a feature may bring only services or only controllers; the code
 * that merges the features puts an empty object in place of a missing part. Other exports of a
 * feature's module are ignored there.
 */
interface Feature {
  /**
   * A factory gets the object of all services and runs when its name is first read, so it can
   * reach other services through that same object.
   */
  services?: Record<string, (services: Services) => unknown>
  controllers?: Record<string, Controller>
}

/**
 * The order only sets the order of the merged entries: byName throws on a second entry of the same
 * name, so a later feature cannot override an earlier one.
 */
export const features: Feature[] = [
  bills,
  cart,
  catalogue,
  common,
  core,
  credit,
  crm,
  customers,
  demo,
  employees,
  exchange,
  homeDelivery,
  items,
  login,
  marketplace,
  masterData,
  notes,
  platform,
  printing,
  production,
  purchasing,
  reports,
  restaurant,
  returnLookup,
  returns,
  sales,
  settings,
  shell,
  storeLink,
  suppliers,
  support,
  transactions
]
