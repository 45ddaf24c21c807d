/*
 * Two tables pin down when a pending update is offered. The first covers the comparison of
 * versions, on which the second rests: there notices are fed one by one into an emptied app state,
 * and the flags are read after the last of them.
 */
import { describe, expect, it } from 'vitest'
import type { AppState } from '../../core/appState'
import type { BuildConfig } from '../../core/buildConfig'
import { forgetUpdates, noteUpdate, type UpdatedProgram } from './updateNotices'
import { hasReached, type Version } from './versions'

// Numbers are compared in turn, not as text: 1.10 against 1.9 is decided by 10 over 9. A number
// that one side lacks counts as 0, so 1.2 has reached 1.2.0.
describe('a running version has reached the wanted one', () => {
  it.each<[Version | undefined, Version | undefined, boolean]>([
    ['1.10', '1.9', true],
    ['1.9', '1.10', false],
    ['1.1.1-351', '1.1.1-351', true],
    ['1.1.1-99', '1.1.1-351', false],
    ['2', '1.9.9', true],
    ['1.2', '1.2.0', true],
    [10, 9, true],
    [10, '9', true],
    [undefined, '1', false],
    ['1', undefined, false]
  ])('%s of %s: %s', (running, wanted, expected) => {
    expect(hasReached(running, wanted)).toBe(expected)
  })
})

describe('a notice of a pending update', () => {
  type Notice = [program: UpdatedProgram, version: Version]
  const server = (version: Version): Notice => ['RUZivedaDu', version]
  const terminal = (version: Version): Notice => ['terminalNodeServer', version]

  // Where mandatory is left out, the flag must still be undefined, not false. With nothing in
  // running, neither program's version is known, so only two notices of one version can lead to an
  // offer.
  it.each<{ name: string; running: Partial<BuildConfig>; notices: Notice[]; offered: boolean; mandatory?: boolean }>([
    { name: 'alone, nothing is offered', running: {}, notices: [server('2')], offered: false },
    {
      name: 'of both programs in one version, both are offered',
      running: {},
      notices: [server('2'), terminal('2')],
      offered: true
    },
    {
      name: 'of both in different versions, nothing is offered',
      running: {},
      notices: [server('2'), terminal('3')],
      offered: false
    },
    {
      name: 'of the server, whose version the terminal already runs, must be taken',
      running: { terminalVersion: '1.10' },
      notices: [server('1.9')],
      offered: true,
      mandatory: true
    },
    {
      name: 'of the terminal, whose version the server already runs, must be taken',
      running: { currentServerVersion: 12 },
      notices: [terminal(12)],
      offered: true,
      mandatory: true
    },
    {
      name: 'of the server, which the terminal has not reached, can wait',
      running: { terminalVersion: '1.9' },
      notices: [server('1.10')],
      offered: false
    }
  ])('$name', ({ running, notices, offered, mandatory }) => {
    const app = {} as AppState
    forgetUpdates(app)
    // The program named in a notice also decides its source, so each arrives as from its own
    // server.
    for (const [myself, version] of notices) {
      const source = myself === 'RUZivedaDu' ? 'server' : 'client'
      // The cast is enough because noteUpdate reads only the two version fields of the build. For
      // the server's 1.9 it looks at terminalVersion, and 1.10 has reached that.
      noteUpdate(app, running as BuildConfig, source, { myself, thisUpdateDetails: { version } })
    }
    expect(app).toMatchObject({ isUpdateAvailable: offered })
    expect(app.isMandatoryUpdate).toBe(mandatory)
  })
})
