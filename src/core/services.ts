/**
 * Every service of the client by its name. Each feature adds its own in its index.ts:
 *
 *   declare module '../core/services' { interface Services extends ServicesOf<typeof services> {} }
 */
import type { BuildConfig } from './buildConfig'
import type { Controllers } from './controllers'

/** These two are given by whoever puts the client together. */
export interface Services {
  readonly APPCONFIG: BuildConfig
  readonly controllers: Controllers
}

export type ServicesOf<Factories extends Record<string, (services: never) => unknown>> = {
  readonly [Name in keyof Factories]: ReturnType<Factories[Name]>
}
