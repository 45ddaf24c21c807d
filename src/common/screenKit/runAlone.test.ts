/*
 * Holds a piece of work open inside `runAlone` and ends it by a rejection at a chosen moment.
 * Meanwhile the tests press again, report other errors or use the overlay, and check that the busy
 * flag and the wait text outlast them.
 */
import { expect, it, vi } from 'vitest'
import { createTestServices } from '../../../test/harness/testServices'
import type { CommonValidationKit } from '.'

function screenAtWork(waitText?: string) {
  const services = createTestServices()
  const screen = {} as CommonValidationKit
  services.commonControllerValidationSvc.loadScopeWithCommonValidationApis(screen)
  let fail = (_reason: string) => {}
  const run = screen.runAlone(() => new Promise((_resolve, reject) => (fail = reject)), waitText)
  // Rejects the work and gives back the promise of `runAlone`, so awaiting it also waits for the
  // error popup and the cleared busy flag.
  return { services, screen, fail: (reason: string) => (fail(reason), run) }
}

it('turns a second press away until the work has ended, also when something else fails meanwhile', async () => {
  const { services, screen, fail } = screenAtWork()
  const second = vi.fn()
  // An error reported from elsewhere must not clear `elementAddCall`; its popup stays open, hence
  // `at(-1)` below.
  screen.handleError('The printer is off')
  await screen.runAlone(second)
  expect([screen.elementAddCall, second.mock.calls.length]).toEqual([true, 0])

  await fail('The name is taken')
  expect(services.popups.open.at(-1)?.text).toBe('The name is taken')
  await screen.runAlone(second)
  expect([screen.elementAddCall, second.mock.calls.length]).toEqual([false, 1])
})

it('keeps its text on the overlay while requests and other waits come and go', async () => {
  const { services, fail } = screenAtWork('Logging in...')
  const { loadingOverlay } = services
  loadingOverlay.show()
  loadingOverlay.hide()
  // The inner wait shows its own text, then the outer one returns.
  await loadingOverlay.during('Copying...', () => expect(loadingOverlay.text).toBe('Copying...'))
  expect([loadingOverlay.isShown, loadingOverlay.text]).toEqual([true, 'Logging in...'])

  await fail('Wrong password')
  expect([loadingOverlay.isShown, loadingOverlay.text]).toEqual([false, ''])
})
