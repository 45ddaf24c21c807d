import { salesControllerCommonSvc } from './salesControllerCommonSvc/salesControllerCommonSvc'
import { salesDataSvc } from './salesDataSvc'
import { salesServerApis } from './salesServerApis'

export const services = { salesControllerCommonSvc, salesDataSvc, salesServerApis }
