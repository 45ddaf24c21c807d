/** The desktop shell's rotating log files. */
import type { Services } from '../../core/services'
import { loggerOf, type Logger } from '../../platform/logLevels'
import { jsonOf, timeStamp } from './logText'

export function desktopLogger({ APPCONFIG, desktopShell }: Services): Logger {
  // Taken once, so that the info file and the exception file of one start carry the same stamp.
  const started = timeStamp()
  const files = desktopShell.createLogger({
    folder: 'logs',
    infoFile: `tkdapp_info_${started}.log`,
    exceptionFile: `tkdapp_exception_${started}.log`,
    infoLevel: APPCONFIG.logLevel
  })
  // A string goes out as it is, without the quotes JSON would add; { a: 1 } becomes {"a":1}.
  return loggerOf((level, message) => files.log(level, typeof message === 'string' ? message : jsonOf(message)))
}
