import { crmService } from './crmService'

export const services = { crmService }
