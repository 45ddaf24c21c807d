import type { BuildConfig } from '../buildConfig'

/** The retail client on phones and in the browser. */
export const mobileRetail: BuildConfig = {
  EnableOffSiteAccess: true,
  baseServerPath: '',
  server: 'localhost',
  PORT: { retail: 3000, restaurant: 3001, lodging: 3002, petrolbunk: 3003, crm: 3006, connect: 3007 },
  appName: 'retail',
  appRunLocation: 'mobileDevice',
  versionNumber: '1.1.1-351',
  bMarketing: true,
  runEnvironment: 'mobileDevice',
  clientType: 'MobileApp',
  port: 4080,
  appVersion: 'development',
  transLimit: 1000,
  cleanupCounterValue: 1000,
  brand: 'Wendamo'
}
