/** The desktop shell's record of what the store server answered: a file for each reply. */
import type { HttpReply } from '../../platform/httpClient'
import type { Services } from '../../core/services'
import { bodyOf } from './replyBody'

/**
 * Matches any part of a name in either case, so `emailPassword` and `sessionID` are covered too.
 */
const SECRET_NAMES = /passw|pwd|session|couchAuth|apiKey|dbUrl|token/i

/**
 * The bodies are parsed first, because the replacer sees names in objects but not inside a text. A
 * failed write is logged and not thrown, as the caller does not wait for it.
 */
export async function writeApiLog({ desktopShell, loggerSvc }: Services, { config, data }: HttpReply): Promise<void> {
  const record = {
    api: config.url,
    method: config.method,
    requestParam: config.params as unknown,
    requestBody: bodyOf(config.data),
    response: bodyOf(data)
  }
  try {
    await desktopShell.writeFile(`ApiLogs/apiLog${Date.now()}.log`, JSON.stringify(record, withoutSecrets))
  } catch (error) {
    loggerSvc.error(error)
  }
}

const withoutSecrets = (name: string, value: unknown) => (value && SECRET_NAMES.test(name) ? '***' : value)
