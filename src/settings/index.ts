import type { Controller } from '../app/controllers'
import { settingsDataSvc } from './settingsDataSvc'
import { settingsServerApis } from './settingsServerApis'

export const services = { settingsDataSvc, settingsServerApis }

export const controllers: Record<string, Controller> = {}
