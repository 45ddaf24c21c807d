/**
 * A shop day on a bad network: people work at three devices in Chromium while calls get lost, tabs
 * reload and the store server is killed. Afterwards the books must hold each piece of work once.
 * A retail shop has such a day, then a restaurant; they share the jobs by their kinds of writes.
 *
 *   npm run faults -- [jobs = 20] [seed = 1] [kinds and faults, as a regular expression: "sale:replyLost@payment"]
 *
 * The seed fixes the jobs and their faults; how the devices overlap in time it can't fix.
 * NO_CALL_KEYS=1 starts a store server that books again what the browser repeats.
 * VERBOSE=1 prints what each person sees.
 * Another kind of write is a file like `writes/sale.ts` and an entry in SHOPS.
 */
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { setTimeout as sleep } from 'node:timers/promises'
import type { Browser } from 'playwright-core'
import type { AppType } from '../../store-server/appTypes'
import { demonstrationOf } from '../../store-server/demoData'
import { employeeId } from '../../store-server/people/employees'
import { profilePermissions } from '../../store-server/people/permissions'
import type { StoredDocument } from '../../store-server/documents'
import { startStoreServer } from '../../store-server/storeServer'
import { launchChromium } from '../harness/chromium'
import { openDevice, type Device } from './device'
import { doJob, LONGEST_JOB_MS } from './doJob'
import { sumOf, type Books, type KindOfWrite, type Visit } from './kindOfWrite'
import { unexplained } from './ledger'
import { faultsOf, planVisits } from './plan'
import { addedUp, report } from './report'
import { storeProcess, type Store } from './storeProcess'
import { purchaseReturn, saleReturn } from './writes/billReturn'
import { customerPayment, supplierPayment } from './writes/creditPayment'
import { kot } from './writes/kot'
import { purchase } from './writes/purchase'
import { sale } from './writes/sale'
import { stockChange } from './writes/stockChange'
import { tableCheckout } from './writes/tableCheckout'

interface Shop {
  appType: AppType
  /** One at each device. */
  users: string[]
  writes: KindOfWrite[]
}

/** The sale stands last: its checkout is any screen with a cart that nobody else has named. */
const RETAIL_WRITES: KindOfWrite[] = [
  stockChange,
  saleReturn,
  purchaseReturn,
  customerPayment,
  supplierPayment,
  purchase,
  sale
]
const SHOPS: Shop[] = [
  { appType: 'retail', users: ['cashier', 'manager', 'admin'], writes: RETAIL_WRITES },
  { appType: 'restaurant', users: ['waiter', 'counter', 'admin'], writes: [kot, tableCheckout] }
]

const JOBS = Number(process.argv[2] ?? 20)
const SEED = Number(process.argv[3] ?? 1)
const CHOSEN = new RegExp(process.argv[4] ?? '')
const CONVERGENCE_MS = 25_000
/** For a job on a busy machine. What is not begun in time fails the run. */
const JOB_MS = 15_000

async function stockShop(
  { appType, users, writes }: Shop,
  amount: number,
  folder: string
): Promise<{ store: Store; plan: Visit[] }> {
  const data = await demonstrationOf(appType).documents()
  letDoAll(users[0], appType, data._users!)
  const plan = planVisits(writes, data.maindb!, { amount, seed: SEED, chosen: CHOSEN })
  const server = await startStoreServer({ appType, folder, data })
  await server.close()
  return { store: storeProcess(appType, folder, server.port, server.couchPort), plan }
}

/** Whoever is free takes the next job, of whatever kind. */
function letDoAll(name: string, appType: AppType, users: StoredDocument[]): void {
  const user = users.find(({ _id }) => _id === employeeId(name))!
  const profile = 'managerProfile'
  Object.assign(user, { profile, roles: [JSON.stringify(profilePermissions(appType, profile))] })
}

/** No new job is begun after the deadline. */
async function runDay(browser: Browser, { users, writes }: Shop, store: Store, plan: Visit[], deadline: number) {
  const before = await store.documents()
  const readBooks = async (): Promise<Books> => ({ before, after: await store.documents() })
  const devices = await Promise.all(users.map(user => openDevice(browser, store, user, writes)))
  const done: Visit[] = []
  await Promise.all(
    devices.map(async device => {
      while (done.length < plan.length && Date.now() < deadline) {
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
      writes.flatMap(kind => kind.movements(books))
    ),
    ...addedUp(writes.map(kind => kind.breaches(books, jobsOf(kind)))),
    replicasBehind: await replicasBehind(devices, store),
    undone: plan.length - done.length,
    errors: errors.length
  }
  const faults = done.filter(({ fault }) => fault?.hasStruck).length
  const figures = Object.entries({
    jobs: done.length,
    faults,
    kills: store.kills,
    ...breaches,
    repeatedAndTold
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

async function isDaySound(shop: Shop, jobs: number): Promise<boolean> {
  const deadline = Date.now() + LONGEST_JOB_MS + jobs * JOB_MS
  const folder = mkdtempSync(join(tmpdir(), 'fault-run-'))
  process.once('exit', () => rmSync(folder, { recursive: true, force: true, maxRetries: 3 }))
  const [{ store, plan }, browser] = await Promise.all([stockShop(shop, jobs, folder), launchChromium()])
  process.prependOnceListener('exit', store.killAtOnce)
  try {
    await store.start()
    const isOverdue = sleep(deadline + LONGEST_JOB_MS + 2 * CONVERGENCE_MS - Date.now()).then(() => ({
      isSound: false,
      summary: 'the run hangs'
    }))
    const { isSound, summary } = await Promise.race([runDay(browser, shop, store, plan, deadline), isOverdue])
    console.log(
      `${isSound ? 'SOUND' : 'UNSOUND'} (${shop.appType}, seed ${SEED}, ${Math.round(process.uptime())} s): ${summary}`
    )
    return isSound
  } finally {
    await Promise.all([browser.close(), store.kill()])
  }
}

async function main(): Promise<number> {
  if (!(JOBS > 0)) throw new Error('A day without jobs shows nothing.')
  for (const signal of ['SIGINT', 'SIGTERM']) process.once(signal, () => process.exit(2))
  const kindsOf = ({ writes }: Shop) => writes.filter(kind => faultsOf(kind, CHOSEN).length).length
  const kinds = sumOf(SHOPS.map(kindsOf))
  if (!kinds) throw new Error(`No fault fits ${CHOSEN}`)
  const days: boolean[] = []
  for (const shop of SHOPS.filter(kindsOf)) days.push(await isDaySound(shop, Math.ceil((JOBS * kindsOf(shop)) / kinds)))
  return days.every(Boolean) ? 0 : 1
}

main().then(process.exit, (error: Error) => {
  console.log(`FAILED to run: ${error.message}`)
  process.exit(2)
})
