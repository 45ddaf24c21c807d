/**
 * Every service of the client by its name, made on first use and then kept.
 * Tests replace one in a line: createServices({ phoneDevice: fakePhone }).
 */
import { services as cart } from '../cart'
import { services as catalogue } from '../catalogue'
import { services as common } from '../common'
import { services as credit } from '../credit'
import { services as crm } from '../crm'
import { services as customers } from '../customers'
import { services as exchange } from '../exchange'
import { services as items } from '../items'
import { services as login } from '../login'
import { services as masterData } from '../master-data'
import { services as platform } from '../platform'
import { services as printing } from '../printing'
import { services as reports } from '../reports'
import { services as sales } from '../sales'
import { services as settings } from '../settings'
import { services as storeLink } from '../store-link'
import { services as app } from '.'

const factories = {
  ...app,
  ...platform,
  ...common,
  ...storeLink,
  ...login,
  ...settings,
  ...masterData,
  ...crm,
  ...printing,
  ...exchange,
  ...catalogue,
  ...items,
  ...customers,
  ...reports,
  ...credit,
  ...cart,
  ...sales
}

type Factories = typeof factories
export type Services = { readonly [Name in keyof Factories]: ReturnType<Factories[Name]> }

export function createServices(replaced: Partial<Services> = {}): Services {
  const made = new Map<string, unknown>(Object.entries(replaced))
  const services = {} as Services
  for (const [name, make] of Object.entries(factories) as [string, (services: Services) => unknown][]) {
    Object.defineProperty(services, name, {
      enumerable: true,
      get() {
        if (!made.has(name)) made.set(name, make(services))
        return made.get(name)
      }
    })
  }
  return services
}
