import type { AppType } from '../appTypes'
import type { DocumentsByDatabase } from '../documents'
import { demoDocuments } from './demoDocuments'
import { demoRestaurant } from './restaurant'

export interface Demonstration {
  /** User name, which is the password too, to what that user may do. */
  logins: Record<string, string>
  /** They replace a new shop's basic documents of the same id, such as the settings. */
  documents(): Promise<DocumentsByDatabase>
}

/** All but restaurants show the grocer's shop: they have no screens for other data. */
export function demonstrationOf(appType: AppType): Demonstration {
  if (appType === 'restaurant') return demoRestaurant
  return {
    logins: { admin: 'everything', manager: 'everything but settings and employees', cashier: 'sales and customers' },
    documents: () => demoDocuments({ appType })
  }
}
