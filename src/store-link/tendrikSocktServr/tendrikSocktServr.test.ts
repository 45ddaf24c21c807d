/*
 * Checks how a terminal build opens the socket to its own local server. The HTTP mock refuses the
 * first request and answers the later ones, so the attempt made at start fails and a repeated one
 * succeeds. The fake socket stores its handlers in `heard`, from which the test plays the server's
 * messages. A pushed server list then travels through the socket's handlers into the app state.
 */
import { expect, test, vi } from 'vitest'
import { createTestServices } from '../../../test/harness/testServices'
import { buildNamed } from '../../core/builds'
import type { Services } from '../../core/services'
import type { Socket } from '../../platform/socketClient'

const TERMINAL_SERVER = 'http://127.0.0.1:4100'

test('a terminal links to its own server once that answers, however often it is asked to', async () => {
  const get = vi
    .fn()
    .mockRejectedValueOnce(new Error('still starting'))
    .mockResolvedValue({ data: { bSelfUpdate: true } })
  const heard: Record<string, (payload?: unknown) => void> = {}
  const connect = vi.fn(
    () =>
      ({ on: (message: string, handle: () => void) => void (heard[message] = handle), close() {} }) as unknown as Socket
  )
  const build = Object.assign(buildNamed('retail'), {
    runEnvironment: 'electron',
    isTerminal: true,
    terminalServer: TERMINAL_SERVER
  })
  const services = createTestServices({
    APPCONFIG: build,
    httpClient: { get } as unknown as Services['httpClient'],
    socketClient: { connect }
  })
  const { appState, tendrikServerSvc, tendrikSocktServr } = services
  await vi.waitFor(() => expect(get).toHaveBeenCalled())
  expect(tendrikSocktServr.terminalSocketServer).toBeUndefined()

  // Both calls share one pending opening, and the third finds it finished, so `connect` runs once.
  await Promise.all([
    tendrikSocktServr.connect2TerminalSocketServer(),
    tendrikSocktServr.connect2TerminalSocketServer()
  ])
  await tendrikSocktServr.connect2TerminalSocketServer()
  expect(connect.mock.calls).toEqual([[TERMINAL_SERVER]])
  expect(tendrikSocktServr.isTerminalUpdateEnabled()).toBe(true)

  // This has to come first: the handler for `updateServersList` is attached when the connection is
  // announced.
  heard.connect()
  heard.updateServersList([{ serverId: 'shop-1' }])
  expect(tendrikServerSvc.tendrikServerList).toEqual(appState.tendrikServerList)
  expect(appState.tendrikServerList).toEqual([{ serverId: 'shop-1' }])
})
