/*
 * Gathers this folder's services and its screen controller under the names by which the rest of
 * the client reaches them. The global `Services` type is derived from the same object, so an entry
 * added there is typed everywhere without a second list.
 */
import type { ServicesOf } from '../core/services'
import { configDataSvc } from './configDataSvc/configDataSvc'
import { services as databases } from './databases'
import { pingServersHelperSvc } from './pingServersHelperSvc'
import { ServerSelectCntrlr } from './screens/ServerSelectCntrlr'
import { serverScreenSvc } from './screens/serverScreenSvc'
import { storeLink } from './storeLink'
import { tendrikServerSvc } from './tendrikServerSvc/tendrikServerSvc'
import { tendrikSocktServr } from './tendrikSocktServr/tendrikSocktServr'
import { timestampMarker } from './timestampMarker/timestampMarker'
import { tendrikUpdateSvc } from './updates/tendrikUpdateSvc'

export const services = {
  ...databases,
  configDataSvc,
  pingServersHelperSvc,
  serverScreenSvc,
  storeLink,
  tendrikServerSvc,
  tendrikSocktServr,
  tendrikUpdateSvc,
  timestampMarker
}

export const controllers = { ServerSelectCntrlr }

/**
 * It has to be an interface: declarations of one merge across folders, which a type alias can't
 * do.
 */
declare module '../core/services' {
  interface Services extends ServicesOf<typeof services> {}
}
