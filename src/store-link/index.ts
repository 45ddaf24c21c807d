import type { Controller } from '../app/controllers'
import { configDataSvc } from './configDataSvc/configDataSvc'
import { pingServersHelperSvc } from './pingServersHelperSvc'
import { tendrikServerSvc } from './tendrikServerSvc/tendrikServerSvc'
import { tendrikSocktServr } from './tendrikSocktServr/tendrikSocktServr'
import { timestampMarker } from './timestampMarker/timestampMarker'

export const services = { configDataSvc, pingServersHelperSvc, tendrikServerSvc, tendrikSocktServr, timestampMarker }

export const controllers: Record<string, Controller> = {}
