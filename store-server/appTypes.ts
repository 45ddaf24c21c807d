import { APP_TYPES, type AppType } from '../src/core/buildConfig'

/** This server can run each kind of business that there is a client for. */
export { APP_TYPES, type AppType }

/** What a shop's users carry as `APP_TYPE`. The client of a "connect" shop becomes the CRM at its login. */
export const userTypeOf = (appType: AppType): AppType => (appType === 'connect' ? 'crm' : appType)
