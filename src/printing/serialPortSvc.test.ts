import { expect, it } from 'vitest'
import { createTestServices } from '../../test/harness/testServices'

it('the scale’s last reading stays until the next line, or until it is cleared', () => {
  const { serialPortSvc: scale } = createTestServices()
  expect(scale.getLastReadingOfWeighingMachine()).toBeUndefined()
  scale.weighingMachineReadingHandler('  1.250 kg\r')
  scale.refreshWeighingMachineReader()
  expect(scale.getLastReadingOfWeighingMachine()).toBe(1.25)
  scale.weighingMachineReadingHandler('kg')
  expect(scale.getLastReadingOfWeighingMachine()).toBeNaN()
  scale.clearWeighingMachineReading()
  expect(scale.getLastReadingOfWeighingMachine()).toBeUndefined()
})
