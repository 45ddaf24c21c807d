import type { ItemDocument, StoredDocument } from '../../store-server/documents'

/** The code of an item that one scan puts into the cart; nothing for goods that ask something first, and for other documents. */
export function codeToScan(document: StoredDocument): string | undefined {
  if (!document._id.startsWith('item_')) return undefined
  const { batches, info } = document as ItemDocument
  const asksFirst = Object.keys(batches).length !== 1 || info.bOTG || info.is_serialized || info.imeiCount
  return asksFirst ? undefined : info.item_number
}
