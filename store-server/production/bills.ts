import type { z } from 'zod'
import type { BomData, ItemDocument } from '../documents'
import type { DocumentStore } from '../documentStore'
import { storedItem } from '../items/itemRules'
import { refuse } from '../refusal'
import { aboveZero, plannedItem } from './kitchenStock'
import type { sentBill } from './productionInput'

type SentBill = z.output<typeof sentBill>

/** The item's id alone removes its bill. */
export async function saveBill(maindb: DocumentStore, sent: SentBill): Promise<void> {
  const [item] = await storedItem(maindb, Number(sent.prepared_item_id.replace('item_', '')))
  if (item.info.ItemType !== 'Prepared') refuse(`${item.info.name} is not a prepared item.`)
  const isRemoval = Object.entries(sent).every(([name, value]) => name === 'prepared_item_id' || value === undefined)
  item.info.bomData = isRemoval ? undefined : await checkedBill(maindb, sent)
  maindb.put(item)
}

async function checkedBill(maindb: DocumentStore, sent: SentBill): Promise<BomData> {
  const prepared = await plannedItem(maindb, sent.prepared_item_id, sent.unitId)
  const { factor = 0, ingredient_info = [] } = sent
  if (!ingredient_info.length) refuse('Please add an ingredient.')
  if (factor <= 0) refuse('Factor should not be 0 or empty')
  for (const { ingredientsId, unitId, orderQuantity } of ingredient_info) {
    const ingredient = await plannedItem(maindb, ingredientsId, unitId)
    aboveZero(ingredient, orderQuantity)
    if (await leadsTo(maindb, ingredientsId, prepared._id))
      refuse(`${ingredient.info.name} depends on ${prepared.info.name}. So you cannot add.`)
  }
  return sent as SentBill & BomData
}

async function leadsTo(maindb: DocumentStore, from: string, to: string): Promise<boolean> {
  const reached = new Set([from])
  for (const id of reached) {
    const bill = (await maindb.get<ItemDocument>(id))?.info.bomData
    for (const { ingredientsId } of bill?.ingredient_info ?? []) reached.add(ingredientsId)
  }
  return reached.has(to)
}
