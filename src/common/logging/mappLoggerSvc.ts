/** The log files that the phone build keeps on its device. */
import type { Services } from '../../app/services'
import type { LoggerSvc } from './loggerSvc'

export function mappLoggerSvc(services: Services): LoggerSvc {
  return services.loggerSvc
}
