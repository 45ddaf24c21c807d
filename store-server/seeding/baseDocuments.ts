import type { AppType } from '../appTypes'
import { DEFAULT_PRICE_PROFILE_ID, NOS_UNIT_ID } from '../baseIds'
import type { DocumentsByDatabase, EmployeeDocument, PriceProfileDocument, UnitDocument } from '../documents'
import { ADMIN_NAME, ADMIN_PROFILE, employeeWithProfile } from '../people/employees'
import { defaultSettings } from '../settings/defaultSettings'
import type { ShopDescription } from '../shop'
import { messageTemplates } from './messageTemplates'

/** For a new shop; its owner changes it on the employees screen. */
export const FIRST_ADMIN_PASSWORD = 'admin'

const pieces: UnitDocument = { _id: `unit_${NOS_UNIT_ID}`, id: NOS_UNIT_ID, name: 'Nos', description: 'Pieces' }

const defaultPriceProfile: PriceProfileDocument = {
  _id: `pProfile_${DEFAULT_PRICE_PROFILE_ID}`,
  id: DEFAULT_PRICE_PROFILE_ID,
  name: 'Default Profile',
  description: '',
  delta: 0,
  deltaPercent: 0
}

const administrator = (appType: AppType): EmployeeDocument =>
  employeeWithProfile(
    { name: ADMIN_NAME, first_name: 'Shop', last_name: 'Administrator', profile: ADMIN_PROFILE },
    appType
  )

/** What a shop needs before anybody can work in it. */
export function baseDocuments({ appType, locationName }: ShopDescription): DocumentsByDatabase {
  return {
    maindb: [pieces, defaultPriceProfile, ...messageTemplates],
    coredb: [defaultSettings(locationName, appType)],
    _users: [administrator(appType)]
  }
}
