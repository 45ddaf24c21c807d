import { fileURLToPath } from 'node:url'
import { APP_TYPES, isAppType, type AppType } from './appTypes'
import { pagesPath } from './clientPages'
import { DEMONSTRATIONS } from './demoData'
import { startStoreServer, type StoreServer } from './storeServer'

/** Each its own, so that they can run side by side. */
const PLACES: Record<AppType, { port: number; couchPort: number }> = {
  retail: { port: 3000, couchPort: 5984 },
  restaurant: { port: 3001, couchPort: 5985 }
}

const APP_TYPE = chosenAppType(process.argv[2])
const PORT = Number(process.env.PORT ?? PLACES[APP_TYPE].port)
const COUCH_PORT = Number(process.env.COUCH_PORT ?? PLACES[APP_TYPE].couchPort)
const DATA_FOLDER = process.env.DATA_FOLDER ?? fileURLToPath(new URL(`../data/${APP_TYPE}`, import.meta.url))
const ROUNDS_EVERY_MS = 60_000

/** `npm start`, `npm start -- restaurant`: a demonstration, kept in its data folder between starts. */
async function main(): Promise<void> {
  console.log('Opening the shop …')
  const server = await startStoreServer({
    appType: APP_TYPE,
    port: PORT,
    couchPort: COUCH_PORT,
    host: process.env.HOST,
    folder: DATA_FOLDER,
    data: 'demo'
  })
  stopOnSignal(server)
  setInterval(() => doRounds(server).catch(console.error), ROUNDS_EVERY_MS).unref()
  const logins = Object.entries(DEMONSTRATIONS[APP_TYPE].logins)
  console.log(`
  The shop is open:  ${server.url}${pagesPath(APP_TYPE)}

  Log in as          with the password
${logins.map(([name, may]) => `  ${name.padEnd(19)}${name.padEnd(13)}${may}`).join('\n')}

  Its data is kept in ${DATA_FOLDER}; delete that folder to begin anew.
  Press Ctrl-C to close the shop.
`)
}

async function doRounds(server: StoreServer): Promise<void> {
  await server.approveTemplates()
  await server.sendDueCampaigns(Date.now())
}

function chosenAppType(name = 'retail'): AppType {
  if (isAppType(name)) return name
  console.error(`There is no "${name}". Choose one of: ${APP_TYPES.join(', ')}.`)
  return process.exit(1)
}

function stopOnSignal(server: StoreServer): void {
  for (const signal of ['SIGINT', 'SIGTERM']) {
    process.once(signal, () => {
      console.log('Closing the shop …')
      void server.close().then(() => process.exit(0))
    })
  }
}

function explain(error: NodeJS.ErrnoException & { port?: number }): string {
  if (error.code === 'EADDRINUSE') {
    const variable = error.port === COUCH_PORT ? 'COUCH_PORT' : 'PORT'
    return `Port ${error.port} is taken. Stop the program that uses it, or choose another: ${variable}=${error.port! + 10} npm start -- ${APP_TYPE}`
  }
  if (error.name === 'OpenError') return `The data in ${DATA_FOLDER} is in use: the shop is open already.`
  return `The shop could not open: ${error.message}`
}

main().catch((error: Error) => {
  console.error(explain(error))
  process.exit(1)
})
