/** A real CUPS of the test's own on loopback, whose printers are sockets that keep what arrives. */
import { execFile, spawn, spawnSync } from 'node:child_process'
import { once } from 'node:events'
import { chmod, mkdtemp, rm, writeFile } from 'node:fs/promises'
import { createServer, type AddressInfo, type Server } from 'node:net'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'
import { promisify } from 'node:util'
import { waitUntil } from './patience'
import { readPdf, type Pdf } from './pdf'

export interface Cups {
  /** For CUPS_SERVER. */
  address: string
  /** Waits for so many jobs at a printer, and takes all that have come. */
  take(printer: string, count?: number): Promise<Pdf[]>
  /** Jobs that were handed in, whether or not they have arrived yet. */
  countJobs(): Promise<number>
  close(): Promise<void>
}

const ROLL_DRIVER = fileURLToPath(new URL('roll.ppd', import.meta.url))
const env = { ...process.env, PATH: `${process.env.PATH}:/usr/sbin` }
const run = (command: string, ...values: string[]) => promisify(execFile)(command, values, { env })

export const missingPrintTools = () =>
  ['cupsd', 'lp', 'pdftotext', 'openssl'].filter(tool => spawnSync('which', [tool], { env }).status !== 0)

/** Printers for `rolls` have a driver; the others take all that comes as it is. */
export async function startCups(printers: string[], rolls: string[] = []): Promise<Cups> {
  const folder = await mkdtemp(join(tmpdir(), 'cups-'))
  const address = `127.0.0.1:${await freePort()}`
  await writeConfiguration(folder, address)
  const cupsd = spawn('cupsd', ['-f', '-c', join(folder, 'cupsd.conf'), '-s', join(folder, 'files.conf')], { env })
  const isRunning = async () =>
    (await run('lpstat', '-h', address, '-r').catch(() => undefined))?.stdout.includes('is running')
  await waitUntil('CUPS runs', isRunning)

  const arrived = new Map([...printers, ...rolls].map(name => [name, [] as Buffer[]]))
  const sockets: Server[] = []
  for (const [name, jobs] of arrived) {
    const socket = await listening(
      createServer(connection => {
        const parts: Uint8Array[] = []
        connection.on('data', part => parts.push(new Uint8Array(part))).on('end', () => jobs.push(Buffer.concat(parts)))
      })
    )
    sockets.push(socket)
    const driver = rolls.includes(name) ? ['-P', ROLL_DRIVER] : []
    const place = `socket://127.0.0.1:${portOf(socket)}/?snmp=false`
    await run('lpadmin', '-h', address, '-p', name, '-E', '-v', place, ...driver)
  }

  return {
    address,
    async take(printer, count = 1) {
      const jobs = arrived.get(printer)!
      // A busy machine takes seconds for each.
      for (let number = 1; number <= count; number++)
        await waitUntil(`${number} of ${count} jobs have come to ${printer}`, () => jobs.length >= number)
      return jobs.splice(0).map(readPdf)
    },
    countJobs: async () =>
      (await run('lpstat', '-h', address, '-W', 'all', '-o')).stdout.split('\n').filter(Boolean).length,
    async close() {
      if (cupsd.kill()) await once(cupsd, 'exit')
      for (const socket of sockets) socket.close()
      await rm(folder, { recursive: true, force: true })
    }
  }
}

async function writeConfiguration(folder: string, address: string): Promise<void> {
  // Started by root, CUPS hands its jobs to a user of its own.
  await chmod(folder, 0o755)
  const open = 'Order allow,deny\nAllow all'
  await writeFile(
    join(folder, 'cupsd.conf'),
    `Listen ${address}\nBrowsing No\nWebInterface No\n<Location />\n${open}\n</Location>\n<Policy default>\n<Limit All>\n${open}\n</Limit>\n</Policy>\n`
  )
  const places = ['RequestRoot', 'CacheDir', 'StateDir', 'AccessLog', 'ErrorLog', 'PageLog', 'Printcap']
  const lines = [`ServerRoot ${folder}`, ...places.map(name => `${name} ${join(folder, name)}`)]
  await writeFile(join(folder, 'files.conf'), lines.join('\n') + '\n')
}

const portOf = (server: Server) => (server.address() as AddressInfo).port

async function listening(server: Server): Promise<Server> {
  await once(server.listen(0, '127.0.0.1'), 'listening')
  return server
}

async function freePort(): Promise<number> {
  const server = await listening(createServer())
  const port = portOf(server)
  await once(server.close(), 'close')
  return port
}
