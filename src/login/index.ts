import type { Controller } from '../app/controllers'
import { DashboardCntrlr } from './DashboardCntrlr'
import { LoginCntrlr } from './LoginCntrlr'
import { loginServerApis } from './loginServerApis'
import { rememberedLogins } from './rememberedLogins'
import { shell } from './shell'

export const services = { loginServerApis, rememberedLogins, shell }

export const controllers: Record<string, Controller> = { DashboardCntrlr, LoginCntrlr }
