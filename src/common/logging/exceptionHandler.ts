import type { Services } from '../../core/services'

/** Takes what nobody caught. The cause names where it happened. */
export type ExceptionHandler = (exception: unknown, cause?: string) => void

export function exceptionHandler(services: Services): ExceptionHandler {
  return (exception, cause) => {
    services.loggerSvc.error(exception)
    if (cause) services.loggerSvc.error(cause)
  }
}
