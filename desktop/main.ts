/** `npm run desktop`, `npm run desktop -- restaurant`: the till in a window of its own. */
import { fork, type ChildProcess } from 'node:child_process'
import { once } from 'node:events'
import { setTimeout as pause } from 'node:timers/promises'
import { focusRunningShell } from './pageServer'
import { editionNamed, shellSettings, type Edition } from './settings'
import { openShell } from './shell'

const PING_LIMIT_MS = 2000
const PING_PAUSE_MS = 200

async function main(): Promise<void> {
  const edition = editionNamed(process.argv[2])
  const settings = shellSettings(edition)
  if (await focusRunningShell(settings.port)) return console.log('The till is open already.')

  // A terminal's shop is on another machine.
  const needsShop = edition !== 'terminal' && !(await isShopOpen(settings.storePort))
  const demonstration = needsShop ? await openDemonstration(edition, settings.storePort) : undefined
  try {
    const shell = await openShell(settings)
    // A fault of the shell must not end a sale.
    process.on('uncaughtException', shell.logError)
    for (const signal of ['SIGINT', 'SIGTERM']) process.once(signal, shell.close)
    console.log(`The till is open. Its logs and files are in ${shell.dataFolder}.`)
    await shell.closed
  } finally {
    if (demonstration?.kill()) await once(demonstration, 'exit')
  }
}

function isShopOpen(port: number): Promise<boolean> {
  const address = `http://127.0.0.1:${port}/licence/pingtestApi?time=${Date.now()}`
  const ping = fetch(address, { signal: AbortSignal.timeout(PING_LIMIT_MS) })
  return ping.then(
    ({ ok }) => ok,
    () => false
  )
}

/** As a program of its own, like a real store server. It says itself why it can't start. */
async function openDemonstration(edition: Edition, port: number): Promise<ChildProcess> {
  const shop = fork(new URL('../store-server/main.ts', import.meta.url), [edition])
  while (!(await isShopOpen(port))) {
    if (shop.exitCode !== null || shop.signalCode) throw new Error('The demonstration shop did not open.')
    await pause(PING_PAUSE_MS)
  }
  return shop
}

function explain(error: NodeJS.ErrnoException & { port?: number }): string {
  if (error.code === 'EADDRINUSE')
    return `Port ${error.port} is taken. Stop what uses it, or set SHELL_PORT to another.`
  return `The till could not open: ${error.message}`
}

main().then(
  () => process.exit(0),
  (error: Error) => {
    console.error(explain(error))
    process.exit(1)
  }
)
