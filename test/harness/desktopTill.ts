/** The real desktop shell, without a screen, with a home of its own that goes when it closes. */
import { mkdtemp, readdir, readFile, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { shellSettings, type Edition, type ShellSettings } from '../../desktop/settings'
import { openShell, type Shell } from '../../desktop/shell'
import { PATIENCE_MS } from './patience'

export interface DesktopTill extends Shell {
  /** All that the exception files hold. */
  errorLog(): Promise<string>
}

/** The only network that a test's terminal may search. */
const LOOPBACK = { interfaceName: 'test0', address: '127.0.0.1', family: 'IPv4', internal: false, mac: '' }

export async function openDesktopTill(own: Partial<ShellSettings>, edition: Edition = 'retail'): Promise<DesktopTill> {
  const home = await mkdtemp(join(tmpdir(), 'desktop-'))
  const nowhere = { host: '127.0.0.1', port: 1 }
  const shell = await openShell({
    ...shellSettings(edition),
    home,
    port: 0,
    mail: nowhere,
    isHeadless: true,
    networkAddresses: () => [LOOPBACK],
    ...own
  })
  shell.page.setDefaultTimeout(PATIENCE_MS)
  const logs = join(shell.dataFolder, 'logs')
  return {
    ...shell,
    async errorLog() {
      const names = (await readdir(logs)).filter(name => name.startsWith('tkdapp_exception_'))
      return (await Promise.all(names.map(name => readFile(join(logs, name), 'utf8')))).join('')
    },
    async close() {
      await shell.close()
      await rm(home, { recursive: true, force: true })
    }
  }
}
