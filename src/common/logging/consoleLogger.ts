import { loggerOf } from '../../platform/logLevels'

const METHODS = {
  error: 'error',
  warn: 'warn',
  info: 'info',
  verbose: 'debug',
  debug: 'debug',
  silly: 'debug'
} as const

// eslint-disable-next-line no-console -- the one way to it
export const consoleLogger = loggerOf((level, message) => console[METHODS[level]](message))
