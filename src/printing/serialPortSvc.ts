/** Holds the last reading of a weighing scale. It opens no connection to one: a reader hands it the scale's lines. */
import type { Services } from '../core/services'

export interface SerialPortSvc {
  startWeighingMachineReader(): void
  /** @unused */
  refreshWeighingMachineReader(): void
  destroyWeighingMachineReader(): void
  /** NaN after a line that begins with no number. */
  getLastReadingOfWeighingMachine(): number | undefined
  /** @unused */
  clearWeighingMachineReading(): void
  /** @unused */
  weighingMachineReadingHandler(line: string): void
}

export function serialPortSvc(_services: Services): SerialPortSvc {
  let lastReading: number | undefined

  const scale: SerialPortSvc = {
    // Where a connection would be opened and closed.
    startWeighingMachineReader() {},
    destroyWeighingMachineReader() {},
    refreshWeighingMachineReader() {
      scale.destroyWeighingMachineReader()
      scale.startWeighingMachineReader()
    },
    getLastReadingOfWeighingMachine: () => lastReading,
    clearWeighingMachineReading: () => void (lastReading = undefined),
    weighingMachineReadingHandler: line => void (lastReading = Number.parseFloat(line.trim()))
  }
  scale.startWeighingMachineReader()
  return scale
}
