/*
 * Joins all forms into one map by name. Names must differ between the groups, since a later group
 * replaces an earlier form of the same name.
 */
import type { Form } from '../form'
import { crmForms } from './crm'
import { goodsForms } from './goods'
import { peopleForms } from './people'
import { restaurantForms } from './restaurant'
import { settingsForms } from './settings'
import { tillForms } from './till'

/**
 * A form without appType is tried in a retail shop, so the restaurant's are marked here once for
 * all.
 */
const inRestaurant = Object.entries(restaurantForms).map(([name, form]) => [
  name,
  { ...form, appType: 'restaurant' as const }
])

export const forms: Record<string, Form> = {
  ...tillForms,
  ...(Object.fromEntries(inRestaurant) as Record<string, Form>),
  ...goodsForms,
  ...settingsForms,
  ...peopleForms,
  ...crmForms
}
