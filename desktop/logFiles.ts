/** The client's log, in files that rotate. Until the client has named them, errors go to the console alone. */
import { basename, join } from 'node:path'
import winston from 'winston'
import type { RotatingLogSettings } from '../src/platform/desktopShell'
import { LOG_LEVELS, type LogLevel } from '../src/platform/logLevels'
import { pathInside } from './dataFolder'

export interface LogFiles {
  /** The new files take the place of the earlier ones: after a reload the client names new files. */
  open(settings: RotatingLogSettings): Promise<void>
  log(level: LogLevel, text: string): Promise<void>
  close(): Promise<void>
}

const ROTATION = { maxsize: 1024 * 1024, maxFiles: 25, tailable: true }

export function logFiles(dataFolder: string, isQuiet = false): LogFiles {
  const { format, transports } = winston
  const logger = winston.createLogger({
    level: 'error',
    format: format.combine(
      format.timestamp({ format: 'YYYYMMDDHHmmss' }),
      format.printf(({ level, message, timestamp }) => `${String(timestamp)} ${level}: ${String(message)}`)
    ),
    transports: [new transports.Console({ silent: isQuiet })]
  })
  // A full disk must not end the till.
  logger.on('error', error => console.error(error))
  let files: winston.transport[] = []
  let opened = Promise.resolve()

  async function replaceFiles({ exceptionFile, folder, infoFile, infoLevel }: RotatingLogSettings): Promise<void> {
    const place = await pathInside(dataFolder, folder)
    const file = (name: string, level?: string) =>
      new transports.File({ ...ROTATION, filename: join(place, basename(name)), level })
    for (const before of files) logger.remove(before)
    files = [
      file(
        infoFile,
        LOG_LEVELS.find(level => level === infoLevel)
      ),
      file(exceptionFile)
    ]
    for (const next of files) logger.add(next)
  }

  return {
    open: settings => (opened = replaceFiles(settings).catch(error => void logger.error(String(error)))),
    async log(level, text) {
      await opened
      if (logger.writable && LOG_LEVELS.includes(level)) logger.log({ level, message: text })
    },
    close: () => new Promise(resolve => logger.once('finish', resolve).end())
  }
}
