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
  brand: 'Wendamo',
  supportNos: {
    technical: ['+1 202 555 0101', '+1 202 555 0102', '+1 202 555 0103'],
    training: ['+1 202 555 0111', '+1 202 555 0112'],
    others: ['+1 202 555 0121']
  },
  supportEmail: 'support@quorvane.example'
}
