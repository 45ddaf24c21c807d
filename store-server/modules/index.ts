import { registerCalls } from '../restCalls'
import { applicationSettings } from './applicationSettings'
import { backUpAndRestore } from './backUpAndRestore'
import { common } from './common'
import { config } from './config'
import { crm } from './crm'
import { customers } from './customers'
import { demoApp } from './demoApp'
import { employees } from './employees'
import { expenses } from './expenses'
import { feedback } from './feedback'
import { globalConfigs } from './globalConfigs'
import { homeDelivery } from './homeDelivery'
import { hotel } from './hotel'
import { items } from './items'
import { labelRequests } from './labelRequests'
import { login } from './login'
import { loyalty } from './loyalty'
import { receipe } from './receipe'
import { receivings } from './receivings'
import { reports } from './reports'
import { sales } from './sales'
import { salesHistory } from './salesHistory'
import { settlements } from './settlements'
import { storedSales } from './storedSales'
import { suppliers } from './suppliers'
import { tableOrders } from './tableOrders'
import { tableReservations } from './tableReservations'
import { tables } from './tables'
import { tally } from './tally'
import { tendrikUpdate } from './tendrikUpdate'

/**
 * Every REST call that the server answers, and with it the address map that clients get.
 * A module file exports its calls (`export const sales: RestCalls = { 'sales/additemRestApi': restCall({ … }) }`)
 * and is added here, in the order of the alphabet.
 */
export const restCalls = registerCalls([
  applicationSettings,
  backUpAndRestore,
  common,
  config,
  crm,
  customers,
  demoApp,
  employees,
  expenses,
  feedback,
  globalConfigs,
  homeDelivery,
  hotel,
  items,
  labelRequests,
  login,
  loyalty,
  receipe,
  receivings,
  reports,
  sales,
  salesHistory,
  settlements,
  storedSales,
  suppliers,
  tableOrders,
  tableReservations,
  tables,
  tally,
  tendrikUpdate
])
