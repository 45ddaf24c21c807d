/**
 * Enter in the entry grid of serial and IMEI numbers leads to the next field. The fields of
 * all units are siblings in one grid: each unit's serial number, where its item has them,
 * then its IMEI numbers.
 */
import type { Services } from '../../core/services'

export interface UniqueNumberFocus {
  /** `position` 0 is the serial number, 1 to `imeiCount` the IMEI numbers; the last unit's number equals `unitCount`. */
  imeiEnterdValue(
    input: Element,
    isSerialised: boolean,
    position: number,
    imeiCount: number,
    unitCount: number,
    unit: number
  ): void
}

export function installUniqueNumberFocus(screen: UniqueNumberFocus, services: Services): void {
  screen.imeiEnterdValue = (input, _isSerialised, position, imeiCount, unitCount, unit) => {
    const { hotKeyCommonFunc, loggerSvc } = services
    try {
      const isLast = position === imeiCount && unit === unitCount
      hotKeyCommonFunc.trigger(isLast ? document.getElementById('finishAddImeiBtn') : nextField(input))
    } catch (error) {
      loggerSvc.error(`hotkey ex ${String(error)}`)
    }
  }

  function nextField(input: Element): Element | null | undefined {
    const field = input.closest('.unique-number-field') ?? input
    const next = services.hotKeyCommonFunc.siblingByDistance(field, 1)
    return next?.querySelector('input') ?? next
  }
}
