import type { Controller } from '../app/controllers'
import { crmService } from './crmService'

export const services = { crmService }

export const controllers: Record<string, Controller> = {}
