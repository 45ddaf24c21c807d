/**
 * The log files that the phone build keeps on its device: one for errors, one for infos and
 * one for the rest, new ones at every start. Messages wait until the device is ready.
 */
import type { Services } from '../../core/services'
import { cleanUpLogFiles } from './cleanUpLogFiles'
import { consoleLogger } from './consoleLogger'
import { logFileWriter } from './logFileWriter'
import { loggerOf, type Logger } from '../../platform/logLevels'
import { jsonOf, timeStamp } from './logText'

const KINDS = {
  error: 'error',
  warn: 'others',
  info: 'info',
  verbose: 'others',
  debug: 'others',
  silly: 'others'
} as const

export function mappLoggerSvc({ APPCONFIG, logFolder, phoneDevice }: Services): Logger {
  const writers = {
    others: logFileWriter('others', logFolder),
    info: logFileWriter('info', logFolder),
    error: logFileWriter('error', logFolder)
  }

  const logger = loggerOf((level, message) => writers[KINDS[level]].add(`<${timeStamp()}>:${jsonOf(message)}\n`))
  logger.info('hello info')
  logger.info({ hello: 'info' })
  logger.error('hello error')
  logger.error({ hello: 'error' })

  async function openFiles(): Promise<void> {
    await phoneDevice.whenReady()
    consoleLogger.debug(`file system open: ${logFolder.name}`)
    await cleanUpLogFiles(logFolder, logger)
    for (const writer of Object.values(writers)) void writer.open()
  }
  if (APPCONFIG.runEnvironment === 'mobileDevice') openFiles().catch(consoleLogger.error)
  return logger
}
