import { fileURLToPath } from 'node:url'
import { pagesPath } from './clientPages'
import { startStoreServer, type StoreServer } from './storeServer'

const PORT = Number(process.env.PORT ?? 3000)
const COUCH_PORT = Number(process.env.COUCH_PORT ?? 5984)
const DATA_FOLDER = process.env.DATA_FOLDER ?? fileURLToPath(new URL('../data', import.meta.url))

/** `npm start`: the demonstration shop, kept in the data folder between starts. */
async function main(): Promise<void> {
  console.log('Opening the shop …')
  const server = await startStoreServer({
    port: PORT,
    couchPort: COUCH_PORT,
    host: process.env.HOST,
    folder: DATA_FOLDER,
    data: 'demo'
  })
  stopOnSignal(server)
  console.log(`
  The shop is open:  ${server.url}${pagesPath('retail')}

  Log in as          with the password
  admin              admin        everything
  manager            manager      everything but settings and employees
  cashier            cashier      sales and customers

  Its data is kept in ${DATA_FOLDER}; delete that folder to begin anew.
  Press Ctrl-C to close the shop.
`)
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
    return `Port ${error.port} is taken. Stop the program that uses it, or choose another: ${variable}=${error.port! + 10} npm start`
  }
  if (error.name === 'OpenError') return `The data in ${DATA_FOLDER} is in use: the shop is open already.`
  return `The shop could not open: ${error.message}`
}

main().catch((error: Error) => {
  console.error(explain(error))
  process.exit(1)
})
