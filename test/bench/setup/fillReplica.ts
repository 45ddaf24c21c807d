/** A big shop on the device of the built client, as the replication would bring it. Needs `exposeServices`. */
import type { Page } from 'playwright-core'
import { generate, type Amounts } from '../../../store-server/demoData'
import type { StoredDocument } from '../../../store-server/documents'

/** Ends when lists and index have all of it. */
export async function fillReplica(
  page: Page,
  amounts: Partial<Amounts> & Pick<Amounts, 'items' | 'customers'>,
  note: (document: StoredDocument) => void
): Promise<void> {
  await page.waitForFunction(() => client.itemDataSvc.fullItemsCollection.length > 0)
  for await (const { maindb = [] } of generate(amounts)) {
    maindb.forEach(note)
    const documents = JSON.stringify(maindb.map(document => ({ ...document, _rev: `1-${'0'.repeat(32)}` })))
    await page.evaluate(async text => {
      await client.tendrikPouchSvc
        .getThisLocalPouchDB('maindb')!
        .bulkDocs(JSON.parse(text) as object[], { new_edits: false })
    }, documents)
  }
  await page.evaluate(() => client.salesQuerySvc.getSalesDetails({ end_date: 2 }))
  await page.waitForFunction(
    ({ customers, items }) =>
      client.itemDataSvc.fullItemsCollection.length > items &&
      client.customerDataSvc.getAllCustomers().length > customers,
    amounts,
    { timeout: 0 }
  )
}
