import { expect, it } from 'vitest'
import { createTestServices } from '../../../test/harness/testServices'
import type { PhoneDevice } from '../../platform/phoneDevice'

it('back closes what stands over the screen first, the newest before the others', () => {
  const listeners = new Set<() => void>()
  const phoneDevice = {
    onBackButton(listener: () => void) {
      listeners.add(listener)
      return () => listeners.delete(listener)
    }
  } as Partial<PhoneDevice> as PhoneDevice
  const { GOBACK, navHandler, shell } = createTestServices({ phoneDevice })
  const steps: string[] = []
  navHandler.pop = () => void steps.push('screen')
  const pressBack = () => [...listeners].forEach(listener => listener())

  GOBACK.backButtonHandle()
  const closed = (name: string) => {
    const release = GOBACK.closeFirst(() => {
      steps.push(name)
      release()
    })
  }
  closed('detail')
  closed('window')
  pressBack()
  shell.softBack()
  pressBack()
  shell.softBack()
  expect(steps).toEqual(['window', 'detail', 'screen', 'screen'])
})
