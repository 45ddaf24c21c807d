/** Lines whose quantity comes from a weighing scale. */
import type { CartLine } from '../serverSale'

export interface WeighingKit {
  currentCartItemForScaleReading?: CartLine
  /** What the window "Sales/weighingMachineReading" shows. */
  weighingMachineReadingToUpdate?: number | ''

  openWeighingMachineReadingPopUp(line: CartLine, lineIndex: number): void
  reloadWeighingMachineReader(): void
  setQuantityInCart(reading?: number | ''): void
  cancelWeighingMachineReading(): void
}
