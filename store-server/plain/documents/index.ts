/** The start of a document's id to the fields that devices may read in it. The longer start stands first. */
import type { z } from 'zod'
import { crm } from './crm'
import { customers } from './customers'
import { employee } from './employees'
import { expenses } from './expenses'
import { inventory, item } from './items'
import { masterData } from './masterData'
import { orders } from './orders'
import { productionPlan } from './production'
import { restaurant } from './restaurant'
import { settings } from './settings'
import { supplier } from './suppliers'
import { transactions } from './transactions'

export const promisedDocuments: Record<string, z.ZodType> = {
  ...customers,
  ...crm,
  'org.couchdb.user:': employee,
  tendrikApplicationSettings_: settings,
  supplier_: supplier,
  ...transactions,
  ...orders,
  ...restaurant,
  ...expenses,
  item_: item,
  inventory_: inventory,
  pp_: productionPlan,
  ...masterData
}
