/*
 * Lists the services and the screen controller of master data under the names by which the rest of
 * the program reaches them.
 */
import type { ServicesOf } from '../core/services'
import { AppSettingConfigCntrlr } from './AppSettingConfigCntrlr'
import { AppSettingDataSvc } from './AppSettingDataSvc'
import { AppSettingServerApis } from './AppSettingServerApis'
import { ApplicatioSettingsCommonCntrlrSvcExt } from './kit/ApplicatioSettingsCommonCntrlrSvcExt'
import { applicationCommonSettingsSvc } from './kit/applicationCommonSettingsSvc'

export const services = {
  AppSettingDataSvc,
  AppSettingServerApis,
  applicationCommonSettingsSvc,
  ApplicatioSettingsCommonCntrlrSvcExt
}

export const controllers = { AppSettingConfigCntrlr }

/**
 * Merges into the shared interface, so a service added to the object above is typed without
 * another edit.
 */
declare module '../core/services' {
  interface Services extends ServicesOf<typeof services> {}
}
