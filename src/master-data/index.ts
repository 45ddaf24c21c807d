import type { Controller } from '../app/controllers'
import { AppSettingDataSvc } from './AppSettingDataSvc'
import { AppSettingServerApis } from './AppSettingServerApis'

export const services = { AppSettingDataSvc, AppSettingServerApis }

export const controllers: Record<string, Controller> = {}
