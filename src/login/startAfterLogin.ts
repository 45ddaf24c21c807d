/**
 * The lists that screens work with: each data service registers the documents it keeps,
 * then the feeds bring them. The order is that of the first read: categories before items.
 */
import type { Services } from '../core/services'

const DATA_SERVICES = [
  'AppSettingDataSvc',
  'settingsDataSvc',
  'customerDataSvc',
  'supplierDataSvc',
  'itemDataSvc',
  'recipeDataSvc',
  'homeDeliveryDataSvc',
  'salesOrderDataSvc',
  'salesQuotationDataSvc',
  'employeeDataSvc',
  'campaignSvc',
  'feedBackSvc',
  'loyaltyDataSvc'
] as const

const BY_APP_TYPE: Partial<Record<string, keyof Services>> = { restaurant: 'restaurantDataSvc', lodging: 'hotelSvc' }

export function startDataServices(services: Services): void {
  for (const name of DATA_SERVICES) void services[name]
  const own = BY_APP_TYPE[services.appState.appType ?? '']
  if (own) void services[own]
  services.pouchPreChangesHelper.loadData()
  services.transactionIndex.keepCurrent()
}
