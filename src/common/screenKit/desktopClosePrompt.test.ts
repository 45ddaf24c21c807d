/*
 * Plays close requests through a fake desktop shell that merely collects listeners, and answers
 * the prompt through the popup service. Spies on the event subscription show when the marketplace
 * is paused and resumed.
 */
import { expect, it, vi } from 'vitest'
import { createTestServices } from '../../../test/harness/testServices'
import type { DesktopShell } from '../../platform/desktopShell'

it('closes the window of the desktop shell on YES only, and pauses the marketplace meanwhile', async () => {
  const requests: (() => void)[] = []
  const destroyWindow = vi.fn()
  const desktopShell = {
    isPresent: true,
    onCloseRequest: listener => void requests.push(listener),
    destroyWindow
  } as Partial<DesktopShell> as DesktopShell
  const { commonControllerValidationSvc, popups, quorvCommonSvc } = createTestServices({ desktopShell })
  vi.spyOn(quorvCommonSvc, 'subscribeSSE')
  vi.spyOn(quorvCommonSvc, 'unsubscribeSSE')
  expect(commonControllerValidationSvc).toBeDefined()

  const askToClose = () => requests.forEach(request => request())
  askToClose()
  askToClose()
  expect(popups.open.map(({ title, text, isOnTop }) => [title, text, isOnTop])).toEqual([
    ['Warning', 'Sure to close Tendrik POS?', true]
  ])
  // Each request emits `closeAsked` before `isAsking` is looked at, so two requests unsubscribe
  // twice though one popup opens.
  expect(quorvCommonSvc.unsubscribeSSE).toHaveBeenCalledTimes(2)

  popups.open[0].choose('NO')
  // The handler goes on only after the popup's promise resolves. By then `isAsking` is false
  // again, without which the next request would open no popup.
  await vi.waitFor(() => expect(quorvCommonSvc.subscribeSSE).toHaveBeenCalledOnce())
  expect(destroyWindow).not.toHaveBeenCalled()

  askToClose()
  popups.open[0].choose('YES')
  await vi.waitFor(() => expect(destroyWindow).toHaveBeenCalledOnce())
  expect(quorvCommonSvc.subscribeSSE).toHaveBeenCalledOnce()
})
