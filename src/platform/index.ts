import { desktopShell } from './desktopShell'
import { deviceStorage } from './deviceStorage'
import { httpClient } from './httpClient'
import { localDatabases } from './localDatabases'
import { logFolder } from './logFolder'
import { phoneDevice } from './phoneDevice'
import { socketClient } from './socketClient'

export const services = { desktopShell, deviceStorage, httpClient, localDatabases, logFolder, phoneDevice, socketClient }
