import { demoDocuments, generate } from '../../../store-server/demoData'
import type { StoredDocument } from '../../../store-server/documents'

/** The demonstration shop and that many goods and stored sales more. */
export async function bigShop(items: number, sales = 0): Promise<StoredDocument[]> {
  const documents = [...((await demoDocuments()).maindb ?? [])]
  for await (const { maindb = [] } of generate({ items, sales })) documents.push(...maindb)
  return documents
}
