import type { Controller } from '../app/controllers'
import { DashboardCntrlr } from './DashboardCntrlr'
import { employeeCntrl } from './employees/employeeCntrl'
import { employeeDataSvc } from './employees/employeeDataSvc'
import { employeesServerApis } from './employees/employeesServerApis'
import { LoginCntrlr } from './LoginCntrlr'
import { loginServerApis } from './loginServerApis'
import { rememberedLogins } from './rememberedLogins'
import { shell } from './shell'

export const services = { employeeDataSvc, employeesServerApis, loginServerApis, rememberedLogins, shell }

export const controllers: Record<string, Controller> = { DashboardCntrlr, LoginCntrlr, employeeCntrl }
