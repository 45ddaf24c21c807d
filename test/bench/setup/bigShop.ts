import { demoDocuments, generate } from '../../../store-server/demoData'
import type { StoredDocument } from '../../../store-server/documents'

/** The demonstration shop and that many goods more. */
export async function bigShop(items: number): Promise<StoredDocument[]> {
  const documents = [...((await demoDocuments()).maindb ?? [])]
  for await (const { maindb = [] } of generate({ items })) documents.push(...maindb)
  return documents
}
