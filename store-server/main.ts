import { join } from 'node:path'
import { setTimeout as wait } from 'node:timers/promises'
import { fileURLToPath } from 'node:url'
import { buildNamed } from '../src/core/builds'
import { announce } from './announcement'
import { APP_TYPES, type AppType } from './appTypes'
import { pagesPath } from './clientPages'
import { demonstrationOf } from './demoData'
import { addressesOf } from './ownAddresses'
import { startStoreServer, type StoreServer } from './storeServer'

/** The shops of each edition, and its page at the first of them. */
const EDITIONS: Record<string, { shops: AppType[]; page?: string }> = {
  ...Object.fromEntries(APP_TYPES.map(appType => [appType, { shops: [appType] }])),
  combo: { shops: ['retail', 'restaurant'], page: 'combo.html' },
  cloud: { shops: ['retail'], page: 'cloud.html' }
}

const { PORT, COUCH_PORT, DATA_FOLDER, NO_CALL_KEYS } = process.env
/** An empty one would let the whole network in. */
const HOST = process.env.HOST || undefined
const FIRST_COUCH_PORT = 5984
const ROUNDS_EVERY_MS = 60_000
/** A report that is still being read could take minutes. What the shop has answered is on the disk already. */
const LONGEST_CLOSING_MS = 5000

const editionName = process.argv[2] ?? 'retail'
const edition = EDITIONS[editionName] ?? refuseEdition()
const places = edition.shops.map(placeOf)

/** `npm start`, `npm start -- restaurant`: a demonstration, kept in its data folder between starts. */
async function main(): Promise<void> {
  console.log('Opening the shop …')
  const options = { host: HOST, data: 'demo', knowsCallKeys: !NO_CALL_KEYS } as const
  const servers = await Promise.all(places.map(place => startStoreServer({ ...place, ...options })))
  stopOnSignal(servers.map(keepOpen))
  console.log(await startText(servers[0]))
}

async function startText({ appType, port, isLogin }: StoreServer): Promise<string> {
  const { here, elsewhere } = addressesOf(HOST)
  const pageAt = (address: string) => `http://${address}:${port}${pagesPath(appType)}${edition.page ?? ''}`
  return `
  The shop is open:  ${pageAt(here)}
${elsewhere.map(address => `  On other devices:  ${pageAt(address)}\n`).join('')}
${await loginTable(appType, isLogin)}

  Its data is kept in ${folders()}.
  To begin anew, delete the folder "databases" there. The backups are beside it, in "backUps".
  Press Ctrl-C to close the shop.
`
}

/** The demonstration's logins, as far as the shop still has them. */
async function loginTable(appType: AppType, isLogin: StoreServer['isLogin']): Promise<string> {
  const logins = Object.entries(demonstrationOf(appType).logins)
  const holds = await Promise.all(logins.map(([name]) => isLogin(name, name)))
  const rows = logins.filter((_, index) => holds[index])
  if (!rows.length) return '  Log in with a name and password of your own.'
  return [
    '  Log in as          with the password',
    ...rows.map(([name, may]) => `  ${name.padEnd(19)}${name.padEnd(13)}${may}`)
  ].join('\n')
}

/** Each its own, so that they can run side by side. Only the first can be moved: clients look for others at the usual port. */
function placeOf(appType: AppType, position: number) {
  const isFirst = position === 0
  const usualFolder = fileURLToPath(new URL(`../data/${appType}`, import.meta.url))
  return {
    appType,
    port: Number((isFirst && PORT) || buildNamed(appType).PORT[appType]),
    couchPort: Number((isFirst && COUCH_PORT) || FIRST_COUCH_PORT + APP_TYPES.indexOf(appType)),
    folder: DATA_FOLDER ? join(DATA_FOLDER, isFirst ? '' : appType) : usualFolder
  }
}

function folders(): string {
  return places.map(({ folder }) => folder).join(' and ')
}

/** Gives the function that closes the shop. */
function keepOpen(server: StoreServer): () => Promise<void> {
  const takeBack = announce(server, HOST)
  setInterval(() => doRounds(server).catch(console.error), ROUNDS_EVERY_MS).unref()
  return () => takeBack().then(server.close)
}

async function doRounds(server: StoreServer): Promise<void> {
  await server.approveTemplates()
  await server.sendDueCampaigns(Date.now())
}

function refuseEdition(): never {
  console.error(`There is no "${editionName}". Choose one of: ${Object.keys(EDITIONS).join(', ')}.`)
  return process.exit(1)
}

function stopOnSignal(closers: (() => Promise<void>)[]): void {
  for (const signal of ['SIGINT', 'SIGTERM']) {
    process.once(signal, () => {
      console.log('Closing the shop …')
      void Promise.race([Promise.all(closers.map(close => close())), wait(LONGEST_CLOSING_MS)])
        .catch(console.error)
        .then(() => process.exit(0))
    })
  }
}

function explain({ code, port = 0, message }: NodeJS.ErrnoException & { port?: number }): string {
  if (code === 'EADDRINUSE') {
    const { port: pagePort, couchPort } = places[0]
    // Both, or whoever mends one after the other is back at the first.
    const otherPorts = `PORT=${pagePort + 10} COUCH_PORT=${couchPort + 10}`
    const canMove = [pagePort, couchPort].includes(port)
    const otherWay = canMove ? `, or choose others: ${otherPorts} npm start -- ${editionName}` : '.'
    return `Port ${port} is taken. Stop the program that uses it${otherWay}`
  }
  // Of the database, which holds a lock for as long as it is open.
  if (message.startsWith('IO error: lock')) return `The data in ${folders()} is in use: the shop is open already.`
  return `The shop could not open: ${message}`
}

main().catch((error: Error) => {
  console.error(explain(error))
  process.exit(1)
})
