import { itemsCommonDataSvc } from './itemsCommonDataSvc'
import { itemsServerApis } from './itemsServerApis'

export const services = { itemsCommonDataSvc, itemsServerApis }
