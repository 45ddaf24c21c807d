export const LOG_LEVELS = ['error', 'warn', 'info', 'verbose', 'debug', 'silly'] as const
export type LogLevel = (typeof LOG_LEVELS)[number]

/** Takes any value, returns at once and never fails. */
export type Logger = Record<LogLevel, (message: unknown) => void>

export function loggerOf(write: (level: LogLevel, message: unknown) => void): Logger {
  return Object.fromEntries(LOG_LEVELS.map(level => [level, (message: unknown) => write(level, message)])) as Logger
}
