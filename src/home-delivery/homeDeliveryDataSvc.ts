/** The deliveries that are not billed yet. */
import { openDocuments, type OpenDocuments, type OrderDocument } from '../cart/orders/openDocuments'
import type { Services } from '../core/services'

export interface DeliveryOrder extends OrderDocument {
  sale_id: number
  customer_name?: string
  /** Ends with the time of day. */
  sale_time?: string | number
  totalItems?: number
}

export type HomeDeliveryDataSvc = OpenDocuments<DeliveryOrder>

export function homeDeliveryDataSvc(services: Services): HomeDeliveryDataSvc {
  return openDocuments(services, 'hd', ['completed'])
}
