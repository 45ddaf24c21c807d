import { paymentsQuerySvc } from './paymentsQuerySvc'

export const services = { paymentsQuerySvc }
