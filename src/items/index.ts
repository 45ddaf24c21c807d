import type { ServicesOf } from '../core/services'
import { ItemsCntrlr } from './ItemsCntrlr'
import { itemsCommonDataSvc } from './itemsCommonDataSvc'
import { driveAddresses } from './pictures/driveClient'
import { googleDriveSvc } from './pictures/googleDriveSvc'

export const services = { driveAddresses, googleDriveSvc, itemsCommonDataSvc }

export const controllers = { ItemsCntrlr }

declare module '../core/services' {
  interface Services extends ServicesOf<typeof services> {}
}
