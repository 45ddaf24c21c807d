/** The one place where services and screens write what a developer may need to know later. */
import type { Services } from '../../core/services'
import { consoleLogger } from './consoleLogger'
import { desktopLogger } from './desktopLogger'
import type { Logger } from '../../platform/logLevels'

export function loggerSvc(services: Services): Logger {
  const output = outputOf(services)
  return {
    ...output,
    info: message => partsOf(message).forEach(output.info),
    error(message) {
      partsOf(message).forEach(output.error)
      if (isDevelopment && output !== consoleLogger) consoleLogger.error(message)
    }
  }
}

/** Programs that use the services without a page have no `import.meta.env`. */
const isDevelopment = import.meta.env?.MODE === 'development'

function outputOf(services: Services): Logger {
  switch (services.APPCONFIG.runEnvironment) {
    case 'nodeWebKit':
    case 'electron':
      return desktopLogger(services)
    case 'mobileDevice':
      return services.mappLoggerSvc
    default:
      return consoleLogger
  }
}

/** As JSON an error is "{}", or holds the request that failed, passwords included. */
function partsOf(message: unknown): unknown[] {
  if (message instanceof Error) return ['stack', message.stack, 'message', message.message]
  if (typeof message !== 'object' || message === null || Object.keys(message).length > 0) return [message]
  const hidden = Object.entries(Object.getOwnPropertyDescriptors(message))
  return hidden.length > 0 ? hidden.flatMap(([name, { value }]) => [name, value as unknown]) : [message]
}
