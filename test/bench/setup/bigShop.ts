import { demoDocuments, generate, type Amounts } from '../../../store-server/demoData'
import type { StoredDocument } from '../../../store-server/documents'

/** The documents of the demonstration shop, and that many more. */
export async function bigShop(amounts: Partial<Amounts> = {}): Promise<StoredDocument[]> {
  const documents = [...((await demoDocuments()).maindb ?? [])]
  for await (const { maindb = [] } of generate(amounts)) documents.push(...maindb)
  return documents
}
