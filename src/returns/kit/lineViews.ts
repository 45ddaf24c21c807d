/** The windows that show one line. */
import type { ModalView } from '../../common/overlays/modalViews'
import type { Services } from '../../core/services'
import type { AnyLine } from '../../return-lookup/foundRecords'
import type { ReturnLine } from '../../return-lookup/returnDataClass'
import { unitsOf } from '../../return-lookup/stuckUnits'
import type { UnitNumbers } from '../../transactions/documents/fieldOrders'
import type { ReturnKit } from './salesReturnCommonCnt'

export interface ReturnCharges {
  return_charges_per?: number
  return_charges_amt?: number
}

export interface LineViewsKit {
  getUnitName(unitId: number | string): string

  item2View?: AnyLine & { retUnit?: string }
  viewSoldItemDetails(line: AnyLine, unitName?: string): void
  closeSoldItemDetails(): void

  uniqueCartItem?: ReturnLine
  uniqueItemDetails: UnitNumbers[]
  showUniqueDetails(line: ReturnLine): void
  closeUniqueDetails(): void

  /** The line of the charges form. The charges stay on it; no total takes them in. */
  returnItem?: Partial<Record<'quantity' | 'purchasePrice' | 'price' | 'mrp', number>> & ReturnCharges
  updateReturnCharges(charges: ReturnCharges): void
  closeReturnItemEdit(): void
}

export function installLineViews(screen: ReturnKit, { AppSettingDataSvc, modalViews }: Services): void {
  let view: ModalView | undefined
  const close = () => view?.remove()

  function open(template: string): void {
    close()
    view = modalViews.create(template, screen)
    view.show()
  }

  const members: LineViewsKit = {
    getUnitName: unitId => AppSettingDataSvc.getUnitName(unitId),

    viewSoldItemDetails(line, retUnit) {
      screen.item2View = { ...line, retUnit }
      open('SalesReturns/viewSoldItemDetails')
    },
    closeSoldItemDetails: close,

    uniqueItemDetails: [],
    showUniqueDetails(line) {
      screen.uniqueCartItem = line
      screen.uniqueItemDetails = unitsOf(line)
      open('SalesReturns/returnedNumbers')
    },
    closeUniqueDetails() {
      // A second tap, while the window fades, must not take off another unit.
      screen.uniqueCartItem = undefined
      close()
    },

    updateReturnCharges(charges) {
      Object.assign(screen.returnItem ?? {}, charges)
      screen.closeReturnItemEdit()
    },
    closeReturnItemEdit() {
      screen.returnItem = undefined
      modalViews.modals.find(({ template }) => template === 'SalesReturns/editReturnItem')?.remove()
    }
  }
  Object.assign(screen, members)
}
