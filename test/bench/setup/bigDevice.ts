/**
 * The built client on a device that has copied a very big shop. The copy takes minutes, so all
 * measurements share the one device; each begins with a new start of the client.
 */
import type { Page } from 'playwright-core'
import { demoDocuments } from '../../../store-server/demoData'
import type { StoredDocument } from '../../../store-server/documents'
import { openBrowserShop, type BrowserShop } from '../../harness/browserShop'
import { bigShop } from './bigShop'
import { exposeServices } from './clientInPage'
import { timed, type Timed } from './timed'

/** One sale of fifty is on credit, unless its customer owes too much already: 2,000 are left. */
export const BIG_SHOP = {
  items: 50_000,
  customers: 20_000,
  sales: 104_000,
  returns: 2000,
  suppliers: 50,
  purchases: 5000
}
const LONGEST_COPY_MS = 1_200_000
const LONGEST_FILL_MS = 300_000

export interface BigDevice {
  shop: BrowserShop
  page: Page
  /** What the shop's maindb began with. */
  documents: readonly StoredDocument[]
  /** How the index of transactions was made, which a device does once. */
  indexing: Timed
  /** Starts the client anew and ends at its login. */
  restart: () => Promise<void>
  /** Starts the client anew and ends at the home screen, with lists and index read. */
  startWork: () => Promise<void>
  /** Ends the client, so that it disturbs no other measurement. */
  switchOff: () => Promise<void>
}

export async function openBigDevice(): Promise<BigDevice> {
  const documents = await bigShop(BIG_SHOP)
  const shop = await openBrowserShop({ data: { ...(await demoDocuments()), maindb: documents } })
  try {
    const page = await shop.openPage()
    const address = page.url().split('#')[0]
    const switchOff = async () => void (await page.goto('about:blank'))

    async function restart(): Promise<void> {
      await switchOff()
      await page.goto(address)
      await untilLogin(page)
    }

    async function startWork(): Promise<void> {
      await restart()
      await shop.signIn(page)
      await untilListsAreFilled(page)
      await untilIndexIsRead(page)
    }

    await untilLogin(page)
    await untilCopied(page, shop)
    const indexing = await timed(page, () => untilIndexIsRead(page))
    return { shop, page, documents, indexing, restart, startWork, switchOff }
  } catch (error) {
    await shop.close()
    throw error
  }
}

async function untilLogin(page: Page): Promise<void> {
  await page.getByLabel('Username:').waitFor()
  await exposeServices(page)
}

async function untilCopied(page: Page, { server }: BrowserShop): Promise<void> {
  const { doc_count: amount } = await server.databases.maindb.info()
  const amountOnDevice = () =>
    page.evaluate(async () => (await client.tendrikPouchSvc.getThisLocalPouchDB('maindb')?.info())?.doc_count ?? 0)
  const end = Date.now() + LONGEST_COPY_MS
  while ((await amountOnDevice()) < amount) {
    if (Date.now() > end) throw new Error('The device has not copied the shop')
    await page.waitForTimeout(2000)
  }
  await page.waitForFunction(() => !client.tendrikPouchSvc.getThisLocalPouchDBContoller('maindb')!.isFilling(), null, {
    timeout: LONGEST_FILL_MS
  })
}

export async function untilListsAreFilled(page: Page): Promise<void> {
  await page.waitForFunction(
    ({ items, customers }) =>
      client.itemDataSvc.fullItemsCollection.length > items &&
      client.customerDataSvc.getAllCustomers().length > customers &&
      !client.pouchPreChangesHelper.areListsComing(),
    BIG_SHOP,
    { timeout: LONGEST_FILL_MS, polling: 100 }
  )
}

/** Every question about sales waits for the index. */
export async function untilIndexIsRead(page: Page): Promise<void> {
  await page.evaluate(() => client.salesQuerySvc.getSalesDetails({ end_date: 2 }))
}
