/**
 * What is known of pending updates, and whether the user must take them. Two programs are
 * updated: that of the store server and that of a terminal's own local server. Both together
 * are offered when they wait in the same version; one alone must be taken when the other
 * program already runs its version.
 */
import type { AppState } from '../../core/appState'
import type { BuildConfig } from '../../core/buildConfig'
import { hasReached, type Version } from './versions'

export type UpdatedProgram = 'RUZivedaDu' | 'terminalNodeServer'

/** Answer of an update check, and the notice that a server pushes. */
export interface UpdateRecord {
  myself: UpdatedProgram
  available?: boolean
  /** The version that the answering program runs now. */
  currentServerVersion?: Version
  thisUpdateDetails?: { version?: Version }
}

declare module '../../core/appState' {
  interface AppState {
    /** The latest update record of each program. */
    tendrikUpdateInfo?: Partial<Record<UpdatedProgram, UpdateRecord>>
    /** An update check has found one. */
    updateAvailable?: boolean
    isUpdatesExist?: { server: boolean; client: boolean }
    /** An update is to be offered. */
    isUpdateAvailable?: boolean
    isMandatoryUpdate?: boolean
  }
}

/** Which link or check a notice came by: the store server's or the terminal's. */
export type UpdateSource = 'server' | 'client'

const programs = {
  server: { name: 'RUZivedaDu', versionOfOther: 'terminalVersion' },
  client: { name: 'terminalNodeServer', versionOfOther: 'currentServerVersion' }
} as const

export function forgetUpdates(app: AppState): void {
  Object.assign(app, {
    tendrikUpdateInfo: {},
    updateAvailable: false,
    isUpdatesExist: { server: false, client: false },
    isUpdateAvailable: false,
    isMandatoryUpdate: undefined
  })
}

export function noteUpdate(app: AppState, build: BuildConfig, source: UpdateSource, record: UpdateRecord): void {
  const { name, versionOfOther } = programs[source]
  app.tendrikUpdateInfo = { ...app.tendrikUpdateInfo, [record.myself]: record }
  app.isUpdatesExist = { server: false, client: false, ...app.isUpdatesExist, [source]: true }
  app.isUpdateAvailable = isJointUpdate(app)
  if (app.isUpdateAvailable) return

  const update = app.tendrikUpdateInfo[name]
  if (update && hasReached(build[versionOfOther], update.thisUpdateDetails?.version)) {
    app.isMandatoryUpdate = true
    app.isUpdateAvailable = true
  }
}

function isJointUpdate({ tendrikUpdateInfo }: AppState): boolean {
  const server = tendrikUpdateInfo?.RUZivedaDu
  const terminal = tendrikUpdateInfo?.terminalNodeServer
  return (
    server !== undefined &&
    terminal !== undefined &&
    server.thisUpdateDetails?.version === terminal.thisUpdateDetails?.version
  )
}
