import { itemDataSvc } from './itemDataSvc/itemDataSvc'
import { itemDataSvcV2 } from './itemDataSvcV2'
import { itemsFormateDataSvc } from './itemsFormateDataSvc'
import { itemsSearchPagination } from './itemsSearchPagination/itemsSearchPagination'

export const services = { itemDataSvc, itemDataSvcV2, itemsFormateDataSvc, itemsSearchPagination }
