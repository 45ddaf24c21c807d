import type { RestCalls } from '../restCalls'
import { applicationSettings } from './applicationSettings'
import { backUpAndRestore } from './backUpAndRestore'
import { common } from './common'
import { config } from './config'
import { customers } from './customers'
import { demoApp } from './demoApp'
import { employees } from './employees'
import { globalConfigs } from './globalConfigs'
import { items } from './items'
import { login } from './login'
import { sales } from './sales'
import { tendrikUpdate } from './tendrikUpdate'

/**
 * Every REST call that the server answers, and with it the address map that clients get.
 * A module file exports its calls (`export const sales: RestCalls = { 'sales/additemRestApi': { … } }`)
 * and is added here.
 */
export const restCalls: RestCalls = {
  ...login,
  ...applicationSettings,
  ...globalConfigs,
  ...employees,
  ...backUpAndRestore,
  ...demoApp,
  ...common,
  ...config,
  ...items,
  ...customers,
  ...sales,
  ...tendrikUpdate
}
