/** The name under which the settings hold what is different at this terminal. Phones and the server's own client have none. */
import type { Services } from '../../../core/services'
import type { ClientsDatabase } from './clientsDatabase'
import type { TendrikPouchSvc } from './tendrikPouchSvc'
import { wait } from '../../../core/wait'

const ATTEMPTS = 3
const RETRY_DELAY_MS = 2000

export function terminalName(
  services: Services,
  clients: ClientsDatabase
): Pick<TendrikPouchSvc, 'registerTerminalAppName'> {
  const { APPCONFIG, configDataSvc, loggerSvc } = services
  // The key carries the app's name, so with `appName` "retail" it is "retail_terminalAppName" and
  // each app keeps a name of its own.
  const document = `${APPCONFIG.appName}_terminalAppName`

  async function load(): Promise<void> {
    if (configDataSvc.isAppRunOnMobileDevice() || configDataSvc.isOnHostTendrikClient()) return
    const stored = await clients.get<{ name: string }>(document)
    if (stored) APPCONFIG.terminalAppName = stored.name
    else loggerSvc.info('Terminal App Name Not Set')
  }

  async function register(name: string): Promise<void> {
    const { getApplicationSettingsApi, updateApplicationSettingsApi } = services.settingsServerApis
    const settings = await getApplicationSettingsApi()
    // A name that the settings already hold keeps its entry, so registering it again, or retrying
    // after the local write failed, leaves the server's settings alone.
    if (!settings.terminals?.[name])
      await updateApplicationSettingsApi({ ...settings, terminals: { ...settings.terminals, [name]: {} } })
    // The device notes the name only once the settings have it, and `APPCONFIG` changes last: a
    // failure on the way leaves the name in use as it was.
    await clients.update(document, () => ({ name }))
    APPCONFIG.terminalAppName = name
  }

  // Nothing waits for this read, so the stored name reaches `APPCONFIG` some time after the
  // service is created.
  load().catch(loggerSvc.error)

  return {
    async registerTerminalAppName(name) {
      for (let attempt = 1; ; attempt++) {
        try {
          // Without `await` a rejection would go straight to the caller, past the `catch` and its
          // retries.
          return await register(name)
        } catch (error) {
          loggerSvc.error('registerTerminalAppName::Not expected to come here')
          loggerSvc.error('It can come only if user doesnt have permission')
          if (attempt === ATTEMPTS) throw error
          await wait(RETRY_DELAY_MS)
        }
      }
    }
  }
}
