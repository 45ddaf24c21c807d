import type { ServicesOf } from '../core/services'
import { chime } from './chime'
import { desktopShell } from './desktopShell'
import { deviceStorage } from './deviceStorage'
import { fileSaver } from './fileSaver'
import { httpClient } from './httpClient'
import { localDatabases } from './localDatabases'
import { logFolder } from './logFolder'
import { phoneDevice } from './phoneDevice'
import { phonePrograms } from './phonePrograms'
import { secureStorage } from './secureStorage'
import { socketClient } from './socketClient'

export const services = {
  chime,
  desktopShell,
  deviceStorage,
  fileSaver,
  httpClient,
  localDatabases,
  logFolder,
  phoneDevice,
  phonePrograms,
  secureStorage,
  socketClient
}

declare module '../core/services' {
  interface Services extends ServicesOf<typeof services> {}
}
