import type { ServicesOf } from '../core/services'
import { categoryRegistry } from './categoryRegistry'
import { itemDataSvc } from './itemDataSvc/itemDataSvc'
import { itemDataSvcV2 } from './itemDataSvcV2'
import { itemsFormateDataSvc } from './itemsFormateDataSvc'
import { itemsSearchPagination } from './itemsSearchPagination/itemsSearchPagination'
import { itemsServerApis } from './itemsServerApis'

export const services = {
  itemsServerApis,
  categoryRegistry,
  itemDataSvc,
  itemDataSvcV2,
  itemsFormateDataSvc,
  itemsSearchPagination
}

declare module '../core/services' {
  interface Services extends ServicesOf<typeof services> {}
}
