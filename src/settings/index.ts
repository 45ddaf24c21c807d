import type { Controller } from '../app/controllers'
import { dbManagersAndTimeMachineApis } from './dbManagersAndTimeMachineApis'
import { settingsDataSvc } from './settingsDataSvc'
import { settingsServerApis } from './settingsServerApis'
import { StoreconfigCntrlr } from './StoreconfigCntrlr'

export const services = { dbManagersAndTimeMachineApis, settingsDataSvc, settingsServerApis }

export const controllers: Record<string, Controller> = { StoreconfigCntrlr }
