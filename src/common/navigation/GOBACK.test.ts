/*
 * Checks in which order Back works through what stands over a screen, and what a change of screen
 * leaves of it. One case plays the device's back button with a set of listeners, the other moves
 * to another screen and counts which handlers were called.
 */
import { expect, it, vi } from 'vitest'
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
  // Walks a copy: closing something removes the listener and adds it again, and a set under
  // iteration would visit it a second time, closing two things with one press.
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
  // The device's button closes the window, the header's the detail; with nothing left over the
  // screen, both go down the stack.
  expect(steps).toEqual(['window', 'detail', 'screen', 'screen'])
})

it('a popup that stays over the next screen is still closed first; what went with its screen is not', async () => {
  const { GOBACK, navHandler, screenRouter } = createTestServices()
  const [closePopup, closeDetail, goBack] = [vi.fn(), vi.fn(), vi.fn()]
  const release = GOBACK.closeFirst(closePopup, { outlivesScreen: true })
  GOBACK.closeFirst(closeDetail)
  navHandler.setRootAndGo('app.support')
  // The change of screen clears the back handling, so a `goBack` installed before it has gone
  // through would be lost.
  await vi.waitUntil(() => screenRouter.visit.value)
  GOBACK.backButtonHandle(goBack)
  GOBACK.softBack()
  // The mock closes nothing by itself, so the popup has to be released by hand before Back can
  // reach the screen.
  release()
  GOBACK.softBack()
  expect([closePopup, closeDetail, goBack].map(({ mock }) => mock.calls.length)).toEqual([1, 0, 1])
})
