/**
 * Stands on the device while it is not known what became of a completion, so that a reload or a
 * new login can't make the cashier ring the same goods up again unwarned.
 */
import type { Services } from '../core/services'

export interface Completion {
  total: number | string
  /** In ms. */
  time: number
}

export interface CompletionMark<Facts> {
  set(completion: Facts): Promise<void>
  get(): Promise<Facts | undefined>
  remove(): Promise<void>
}

/** `name` keeps the kinds of writes apart. A device that can't store sells all the same. */
export function completionMark<Facts = Completion>(
  { APPCONFIG, deviceStorage, loggerSvc }: Services,
  name: string
): CompletionMark<Facts> {
  const key = () => `${name}UnderWay_${APPCONFIG.serverSerialNumber}`
  const log = (error: unknown) => void loggerSvc.error(`The mark of a completion: ${String(error)}`)
  return {
    set: completion => deviceStorage.set(key(), JSON.stringify(completion)).catch(log),
    get: () =>
      deviceStorage
        .get(key())
        .then(text => (text ? (JSON.parse(text) as Facts) : undefined))
        .catch(log),
    remove: () => deviceStorage.remove(key()).catch(log)
  }
}
