/**
 * Every service of the client by its name, made on first use and then kept.
 * Tests replace one in a line: createServices({ phoneDevice: fakePhone }).
 */
import { buildNamed } from '../core/builds'
import type { Services } from '../core/services'
import { byName } from './byName'
import { features } from './features'

const controllers = byName(
  'controllers',
  features.flatMap(({ controllers = {} }) => Object.entries(controllers))
)

const factories = byName<(services: Services) => unknown>('services', [
  ['APPCONFIG', () => buildNamed('retail')],
  ['controllers', () => controllers],
  ...features.flatMap(({ services = {} }) => Object.entries(services))
])

export function createServices(replaced: Partial<Services> = {}): Services {
  const made = new Map<string, unknown>(Object.entries(replaced))
  const services = {} as Services
  for (const [name, make] of factories) {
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
