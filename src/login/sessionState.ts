/** Who is signed in, and what the session may do. Set by login, restored by off-site views. */
import type { AppType } from '../app/buildConfig'

export interface Right {
  allowed: boolean
  desc?: string
}

/** The rights of one module: viewOnMenu, allowAll, allowNone, desc and named rights. */
export type ModuleRights = Record<string, Right | boolean | string | undefined>

/** Module → rights. */
export type UserEntitlements = Record<string, ModuleRights | undefined>

declare module '../app/appState' {
  interface AppState {
    isLoggedIn?: boolean
    loggedInEmployeeId?: string
    userEntitlements?: UserEntitlements
    userRole?: string
    /** Opaque; the terminal's update check sends it back. */
    couchAuth?: unknown
    /** App type of the session. `setType` is the one chosen before login. */
    appType?: AppType
    setType?: AppType
    restaurant?: boolean
    hideMenuAfterLout?: boolean
    RunLocation?: string
    isDemoApp?: boolean
    demoUser?: { userName: string; password: string }
    /** Location name of the chosen shop: the key of its remembered login. */
    serverLocation?: string
  }
}

declare module '../app/appEvents' {
  interface AppEvents {
    employeeLogginSuccess: undefined
    appLogOut: undefined
    deviceready: undefined
  }
}
