import { recQuerySvc } from './recQuerySvc'
import { salesQuerySvc } from './salesQuerySvc'

export const services = { recQuerySvc, salesQuerySvc }
