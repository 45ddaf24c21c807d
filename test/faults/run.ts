/**
 * A shop day on a bad network: people work at three devices in Chromium while calls get lost, tabs
 * reload and the store server is killed. Afterwards the books must hold each piece of work once.
 *
 *   npm run faults -- [jobs = 20] [seed = 1] [kinds and faults, as a regular expression: "sale:replyLost@payment"]
 *
 * The seed fixes the jobs and their faults; how the devices overlap in time it can't fix.
 * VERBOSE=1 prints what each person sees; SECONDS_AT_MOST ends the day early.
 * Another kind of write is a file like `writes/sale.ts` and an entry in WRITES.
 */
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { setTimeout as sleep } from 'node:timers/promises'
import type { Browser } from 'playwright-core'
import { demoDocuments } from '../../store-server/demoData'
import { employeeId } from '../../store-server/people/employees'
import { profilePermissions } from '../../store-server/people/permissions'
import type { StoredDocument } from '../../store-server/documents'
import { startStoreServer } from '../../store-server/storeServer'
import { launchChromium } from '../harness/chromium'
import { openDevice, type Device } from './device'
import { doJob, LONGEST_JOB_MS } from './doJob'
import type { Books, KindOfWrite, Visit } from './kindOfWrite'
import { unexplained } from './ledger'
import { planVisits } from './plan'
import { report } from './report'
import { storeProcess, type Store } from './storeProcess'
import { creditPayment } from './writes/creditPayment'
import { purchase } from './writes/purchase'
import { sale } from './writes/sale'
import { saleReturn } from './writes/saleReturn'
import { stockChange } from './writes/stockChange'

/** The sale stands last: its checkout is any screen with a cart that nobody else has named. */
const WRITES: KindOfWrite[] = [stockChange, saleReturn, creditPayment, purchase, sale]
const USERS = ['cashier', 'manager', 'admin']

const JOBS = Number(process.argv[2] ?? 20)
const SEED = Number(process.argv[3] ?? 1)
const CHOSEN = new RegExp(process.argv[4] ?? '')
/** No new job is begun after it. */
const DEADLINE = Date.now() + Number(process.env.SECONDS_AT_MOST ?? 60 + JOBS * 4) * 1000
const CONVERGENCE_MS = 25_000

async function stockShop(folder: string): Promise<{ store: Store; plan: Visit[] }> {
  const data = await demoDocuments()
  letCashierDoAll(data._users!)
  const plan = planVisits(WRITES, data.maindb!, { amount: JOBS, seed: SEED, chosen: CHOSEN })
  const server = await startStoreServer({ folder, data })
  await server.close()
  return { store: storeProcess(folder, server.port, server.couchPort), plan }
}

/** Whoever is free takes the next job, of whatever kind. */
function letCashierDoAll(users: StoredDocument[]): void {
  const cashier = users.find(({ _id }) => _id === employeeId('cashier'))!
  Object.assign(cashier, { roles: [JSON.stringify(profilePermissions('retail', 'managerProfile'))] })
}

async function runDay(browser: Browser, store: Store, plan: Visit[]) {
  const before = await store.documents()
  const readBooks = async (): Promise<Books> => ({ before, after: await store.documents() })
  const devices = await Promise.all(USERS.map(user => openDevice(browser, store, user, WRITES)))
  const done: Visit[] = []
  await Promise.all(
    devices.map(async device => {
      while (done.length < plan.length && Date.now() < DEADLINE) {
        const visit = plan[done.length]
        done.push(visit)
        await doJob(device, visit, store, readBooks)
      }
    })
  )

  const books = await readBooks()
  const errors = [...devices.flatMap(device => device.pageErrors), ...store.complaints]
  for (const error of new Set(errors)) console.log(`error: ${error.slice(0, 300)}`)
  const jobsOf = (kind: KindOfWrite) => done.filter(visit => visit.kind === kind).map(({ job }) => job)
  const { repeatedAndTold = 0, ...harm } = report(done, books)
  const breaches = {
    ...harm,
    ...unexplained(
      books,
      WRITES.flatMap(kind => kind.movements(books))
    ),
    ...Object.fromEntries(WRITES.flatMap(kind => Object.entries(kind.breaches(books, jobsOf(kind))))),
    replicasBehind: await replicasBehind(devices, store)
  }
  const faults = done.filter(({ fault }) => fault?.hasStruck).length
  const figures = Object.entries({
    jobs: done.length,
    faults,
    kills: store.kills,
    ...breaches,
    repeatedAndTold,
    errors: errors.length
  })
  return {
    isSound: !Object.values(breaches).some(Boolean),
    summary: figures.map(([name, count]) => `${name} ${count}`).join(', ')
  }
}

async function replicasBehind(devices: Device[], store: Store): Promise<number> {
  for (const end = Date.now() + CONVERGENCE_MS; ; await sleep(300)) {
    // The store server has work of its own, such as campaigns, which goes on after the day.
    const documents = await store.documents()
    const lags = await Promise.all(devices.map(device => device.replicaLag(documents).catch(() => documents.length)))
    if (!lags.some(Boolean) || Date.now() > end) return lags.filter(Boolean).length
  }
}

async function main(): Promise<number> {
  const folder = mkdtempSync(join(tmpdir(), 'fault-run-'))
  process.once('exit', () => rmSync(folder, { recursive: true, force: true, maxRetries: 3 }))
  for (const signal of ['SIGINT', 'SIGTERM']) process.once(signal, () => process.exit(2))
  const [{ store, plan }, browser] = await Promise.all([stockShop(folder), launchChromium()])
  process.prependOnceListener('exit', store.killAtOnce)
  try {
    await store.start()
    const isOverdue = sleep(DEADLINE + LONGEST_JOB_MS + 2 * CONVERGENCE_MS - Date.now()).then(() => ({
      isSound: false,
      summary: 'the run hangs'
    }))
    const { isSound, summary } = await Promise.race([runDay(browser, store, plan), isOverdue])
    console.log(`${isSound ? 'SOUND' : 'UNSOUND'} (seed ${SEED}, ${Math.round(process.uptime())} s): ${summary}`)
    return isSound ? 0 : 1
  } finally {
    await Promise.all([browser.close(), store.kill()])
  }
}

main().then(process.exit, (error: Error) => {
  console.log(`FAILED to run: ${error.message}`)
  process.exit(2)
})
