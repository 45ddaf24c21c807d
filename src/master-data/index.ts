import type { Controller } from '../app/controllers'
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

export const controllers: Record<string, Controller> = { AppSettingConfigCntrlr }
