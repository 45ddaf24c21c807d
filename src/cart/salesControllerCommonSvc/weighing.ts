/** Lines whose quantity comes from a weighing scale. */
import { roundFinely } from '../../common/numbers/rounding'
import type { Services } from '../../core/services'
import type { CartLine } from '../serverSale'
import type { KitViews } from './kitViews'
import type { CartScreen } from './salesCartKit'

export interface WeighingKit {
  /** The line that is being weighed. */
  currentCartItemForScaleReading?: CartLine
  /** What the window "Sales/weighingMachineReading" shows. */
  weighingMachineReadingToUpdate?: number

  openWeighingMachineReadingPopUp(line: CartLine): void
  reloadWeighingMachineReader(): void
  /** Puts the weight in the place of the one piece that the add has brought. */
  setQuantityInCart(reading?: number): Promise<void>
  cancelWeighingMachineReading(): void
}

const lastReading = (services: Services) => services.serialPortSvc.getLastReadingOfWeighingMachine()

export function installWeighing(screen: CartScreen, services: Services, views: KitViews): void {
  const members: WeighingKit = {
    openWeighingMachineReadingPopUp(line) {
      screen.currentCartItemForScaleReading = line
      screen.reloadWeighingMachineReader()
      views.open('weighing')
    },
    reloadWeighingMachineReader: () => void (screen.weighingMachineReadingToUpdate = lastReading(services)),
    async setQuantityInCart(reading) {
      const line = screen.currentCartItemForScaleReading
      if (!reading || !line) return
      screen.cancelWeighingMachineReading()
      await screen.saleItemEdit({
        ...line,
        quantity: roundFinely(line.quantity - 1 + reading)
      })
    },
    cancelWeighingMachineReading: () => views.close('weighing')
  }
  Object.assign(screen, members)
}

export function weighAddedLine(screen: CartScreen, services: Services, line: CartLine): void {
  const settings = services.appState.mergedConfigurationsData?.weighingMachine
  if (!settings?.enable || !services.itemDataSvc.getItemByItemId(line.item_id)?.bReadQtyFromWeighingMachine) return
  const reading = lastReading(services) ?? 0
  if (!(reading > 0)) return
  if (settings.showPopup) return screen.openWeighingMachineReadingPopUp(line)
  screen.currentCartItemForScaleReading = line
  void screen.setQuantityInCart(reading)
}
