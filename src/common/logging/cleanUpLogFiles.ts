/** Keeps the log folder small: when it holds too many of our files, the older half goes. */
import type { LogFolder } from '../../platform/logFolder'
import { consoleLogger } from './consoleLogger'
import { LOG_FILE_NAME } from './logFileWriter'
import type { Logger } from '../../platform/logLevels'

export const MAX_LOG_FILES = 125

export async function cleanUpLogFiles(folder: LogFolder, logger: Logger): Promise<void> {
  const names = await ownFilesOldestFirst(folder)
  names.forEach(consoleLogger.debug)
  logger.info(`LogFilesLength<${names.length}>`)
  if (names.length <= MAX_LOG_FILES) return
  logger.info('cleaning log files')
  for (const name of names.slice(0, Math.ceil(names.length / 2))) await remove(name, folder, logger)
}

/** Other programs may keep their logs in the same folder. */
async function ownFilesOldestFirst(folder: LogFolder): Promise<string[]> {
  try {
    const files = await folder.list()
    const own = files.filter(({ name }) => LOG_FILE_NAME.test(name))
    return own.sort((one, other) => one.changed - other.changed).map(({ name }) => name)
  } catch (error) {
    consoleLogger.error(`readEntries error: ${String(error)}`)
    return []
  }
}

async function remove(name: string, folder: LogFolder, logger: Logger): Promise<void> {
  logger.info(`${name} deleting`)
  const outcome = await folder.remove(name).then(
    () => 'success',
    () => 'failed'
  )
  logger.info(`${name} deleting ${outcome}`)
}
