/*
 * Times the databases and lists of the client's services inside the browser page: copying a shop's
 * maindb, writing it bare, reading it back and filling a collection. The work goes through one
 * shared set of services, which other modules of the page use too, so what one call opens is there
 * for the next. Finding the remote database and counting its documents happens before the clock
 * starts. readAllDocuments needs the maindb that linkToShop has opened.
 */
import { createServices } from '../../../../src/app/services'
import type { Database } from '../../../../src/platform/localDatabases'
import { readCoreData } from '../../../../src/store-link/coreData'
import { EVERY_TYPE, readDocuments } from '../../../../src/store-link/databases/readDocuments'
import { replicasOf } from '../../../../src/store-link/databases/tendrikPouchSvc/replicaNames'
import { ACCESS_TYPE, type TendrikServerDetails } from '../../../../src/store-link/serverRecords'
import type { StoredDocument } from '../../../../src/store-link/databases/storedDocument'

export const services = createServices()
const { localDatabases } = services

export interface Measured {
  time: number
  /** Longest time that one task held up the screen; 0 when all were below 50 ms. */
  longestTask: number
}

export async function measured(work: () => Promise<unknown>): Promise<Measured> {
  // The 0 keeps Math.max from giving -Infinity when no long task was reported.
  const tasks = [0]
  const observer = new PerformanceObserver(list => tasks.push(...list.getEntries().map(({ duration }) => duration)))
  observer.observe({ entryTypes: ['longtask'] })
  const start = performance.now()
  await work()
  const time = performance.now() - start
  // The browser reports a long task some time after it.
  await pause(200)
  observer.disconnect()
  return { time, longestTask: Math.max(...tasks) }
}

const pause = (milliseconds: number) => new Promise(resolve => setTimeout(resolve, milliseconds))

/**
 * Looks again 50 ms after each refusal and has no time limit, so a measured wait may end about 50
 * ms late.
 */
async function until(isReached: () => boolean | Promise<boolean>): Promise<void> {
  while (!(await isReached())) await pause(50)
}

const hasAll = (copy: Database, amount: number) => until(async () => (await copy.info()).doc_count >= amount)

/**
 * Takes the first replica listed for onsite access and counts its documents at that moment; hasAll
 * compares by >=, so documents added during the copy don't block it.
 */
async function maindbOf(server: TendrikServerDetails) {
  const { restApis } = await readCoreData(services, server, new AbortController().signal)
  const [{ twin }] = replicasOf(restApis.serverConfig, ACCESS_TYPE.ONSITE)
  const remote = localDatabases.openRemote(twin!.couchUrl, twin!.couchInfo)
  return { twin, remote, amount: (await remote.info()).doc_count }
}

export async function copyAsReplica(server: TendrikServerDetails): Promise<Measured> {
  const { twin, amount } = await maindbOf(server)
  return measured(async () => {
    const replica = services.tendrikPouchSvcHelper.tendrikPouch({ localPouchDBName: 'replica', twin })
    await hasAll(replica.localPouchDB, amount)
    await replica.closeLocalAndRemoteDBs()
  })
}

export async function copyWithDefaults(server: TendrikServerDetails): Promise<Measured> {
  const { remote } = await maindbOf(server)
  return measured(async () => localDatabases.open('plain').replicate.from(remote))
}

/** How long the library takes to write the shop's documents. They are fetched outside of that time. */
export async function writeBare(server: TendrikServerDetails): Promise<number> {
  const { remote } = await maindbOf(server)
  const copy = localDatabases.open('bare')
  const pages: StoredDocument[][] = []
  for await (const documents of readDocuments(remote, EVERY_TYPE)) pages.push(documents)
  const start = performance.now()
  // With new_edits false PouchDB keeps the revisions the documents came with, as a replication
  // does; otherwise it would answer with conflicts in the empty copy.
  for (const documents of pages) await copy.bulkDocs(documents, { new_edits: false })
  const time = performance.now() - start
  await copy.destroy()
  return time
}

/** Opens the shop's databases and waits until the device has all of maindb. */
export async function linkToShop(server: TendrikServerDetails): Promise<void> {
  const { amount } = await maindbOf(server)
  // Only the reading of the two properties matters: services made on first use then exist before
  // the event below and can hear it.
  void [services.storeLink, services.tendrikPouchSvc]
  services.appEvents.emit('tendrikServerInitDone', server)
  await until(() => Boolean(services.tendrikPouchSvc.getThisLocalPouchDB('maindb')))
  await hasAll(services.tendrikPouchSvc.getThisLocalPouchDB('maindb')!, amount)
}

export function readAllDocuments(): Promise<Measured> {
  const maindb = services.tendrikPouchSvc.getThisLocalPouchDB('maindb')!
  return measured(async () => maindb.allDocs<StoredDocument>({ include_docs: true }))
}

export function fillCollections(items: number): Promise<Measured> {
  const collection = services.pouchChangesEventHelper.initCollection2('item')
  return measured(async () => {
    services.pouchPreChangesHelper.loadData()
    // Exact equality: `items` must be the number of items stored in maindb, as a longer list would
    // keep this waiting.
    await until(() => collection.list.length === items)
  })
}
