import type { ItemDocument, StoredDocument } from '../../store-server/documents'

/** The code of an item that one scan puts into the cart; nothing for goods that ask something first, and for other documents. */
export function codeToScan(document: StoredDocument): string | undefined {
  if (!document._id.startsWith('item_')) return undefined
  const { batches, info } = document as ItemDocument
  const asksFirst = Object.keys(batches).length !== 1 || info.bOTG || info.is_serialized || info.imeiCount
  return asksFirst ? undefined : info.item_number
}

export interface Goods {
  id: number
  name: string
  code: string
}

/** Items that one scan sells from stock, in their base unit and whatever day it is. */
export function goodsToScan(documents: StoredDocument[]): Goods[] {
  return documents.flatMap(document => {
    const code = codeToScan(document)
    if (!code) return []
    const { info, item_id } = document as ItemDocument
    const isPlain = info.baseUnitId === info.defaultSellingUnitId && !info.hasExpiryDate && info.ItemType !== 'Prepared'
    return isPlain ? [{ id: item_id, name: info.name, code }] : []
  })
}
