import type { Controller } from '../app/controllers'
import { itemsServerApis } from './itemsServerApis'

export const services = { itemsServerApis }

export const controllers: Record<string, Controller> = {}
