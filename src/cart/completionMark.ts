/**
 * Stands on the device while it is not known what became of a write, so that a reload or a new
 * login can't make anybody enter the same again unwarned.
 */
import type { PopupKit } from '../common/screenKit/popupKit'
import type { Services } from '../core/services'

export type MarkedKind = 'sale' | 'purchase' | 'KOT' | 'return' | 'payment' | 'stock change'

export interface CompletionMark {
  /** `which` begins the warning: "The sale of 118.00". */
  set(which: string): Promise<void>
  remove(): Promise<void>
  /** For the screens where it would be entered again: warns, once, of a mark that was left standing. True when it has. */
  tellIfLeft(screen: Pick<PopupKit, 'showAlertPopup'>): Promise<boolean>
}

/** A device that can't store anything can still sell. */
export function completionMark(services: Services, kind: MarkedKind): CompletionMark {
  const { APPCONFIG, deviceStorage, displayFilters, loggerSvc } = services
  const key = () => `${kind}UnderWay_${APPCONFIG.serverSerialNumber}`
  const log = (error: unknown) => void loggerSvc.error(`The mark of a completion: ${String(error)}`)
  const remove = () => deviceStorage.remove(key()).catch(log)
  return {
    set: which => deviceStorage.set(key(), `${which} at ${displayFilters.dateTime(Date.now())}`).catch(log),
    remove,
    async tellIfLeft(screen) {
      const left = await deviceStorage.get(key()).catch(log)
      if (!left) return false
      await remove()
      screen.showAlertPopup(`Last ${kind}`, `${left} may be stored: look before you enter it again.`)
      return true
    }
  }
}
