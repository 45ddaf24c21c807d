/** The one place where services and screens write what a developer may need to know later. */
import type { Services } from '../../app/services'

export const LOG_LEVELS = ['error', 'warn', 'info', 'verbose', 'debug', 'silly'] as const
export type LogLevel = (typeof LOG_LEVELS)[number]

/** Takes any value, returns at once and never fails. */
export type LoggerSvc = Record<LogLevel, (message: unknown) => void>

/* eslint-disable no-console -- the console's own output */
const consoleLogger: LoggerSvc = {
  error: message => console.error(message),
  warn: message => console.warn(message),
  info: message => console.info(message),
  verbose: message => console.debug(message),
  debug: message => console.debug(message),
  silly: message => console.debug(message)
}
/* eslint-enable no-console */

export function loggerSvc(_services: Services): LoggerSvc {
  return consoleLogger
}
