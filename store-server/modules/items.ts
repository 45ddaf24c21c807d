/*
 * Offers the catalogue to clients: each entry sets the right and the shape of the input, and most
 * hand the parsed input to a function of the items folder and word the answer. Deleting and
 * changing images are written here, on the documents that storedItem finds. The three checks of
 * serial and IMEI numbers differ only in their input; they bring it to one list of numbers for
 * freeOrTaken, which compares it with the catalogue index.
 */
import { z } from 'zod'
import * as field from '../fields'
import { catalogueIndex } from '../items/catalogueIndex'
import { countStock } from '../items/countStock'
import { createItem } from '../items/createItem'
import { batchChange, firstStock, images, itemFields, stockChange } from '../items/itemInput'
import { storedItem } from '../items/itemRules'
import { exportedRows, importRows, SHEET_HEADER } from '../items/itemSheet'
import { updateBatch, updateItem } from '../items/updateItem'
import { restCall, type CallContext, type RestCalls } from '../restCalls'
import { uniqueDetails, uniqueNumbers } from '../sales/openSale/uniqueUnits'

const ONLY_READS = 'It only reads the stock, which every device has.'
/**
 * Sent as a normal answer and not as a refusal, so a client has to look for itemExists before it
 * takes the item as saved.
 */
const NAME_TAKEN = { itemExists: true }

/**
 * If it is left out, numbers of sold units count as free.
 */
const bIncludeSold = field.orElse(field.flag, false)

/**
 * One call under two addresses. The rows are open objects because their keys are the column titles
 * of the sheet; importRows judges them one by one, so a bad row does not stop the good ones.
 */
const importSheet = restCall({
  verb: 'post',
  right: 'items.create',
  takesMuch: true,
  input: z.object({ data: z.array(field.openObject({})) }),
  answer: (context, { data }) => importRows(context, data)
})

export const items: RestCalls = {
  'items/create': restCall({
    verb: 'post',
    right: 'items.create',
    takesMuch: true,
    input: z.object({ item: itemFields.extend({ initialStock: field.orElse(z.array(firstStock), []) }) }),
    // The first stock is split off because createItem takes it apart from the item's fields.
    // Without any, the list is empty.
    async answer(context, { item: { initialStock, ...fields } }) {
      const item_id = await createItem(context, fields, initialStock)
      return item_id ? { success: 'Item successfully created', item_id } : NAME_TAKEN
    }
  }),

  'items/update': restCall({
    verb: 'put',
    right: 'items.update',
    takesMuch: true,
    input: z.object({ item: itemFields.extend({ item_id: field.id }) }),
    answer: async (context, { item: { item_id, ...fields } }) =>
      (await updateItem(context, item_id, fields)) ? { success: 'Item successfully updated', item_id } : NAME_TAKEN
  }),

  'items/delete': restCall({
    verb: 'delete',
    right: 'items.delete',
    input: z.object({ item: z.object({ item_id: field.id }) }),
    async answer({ maindb }, { item }) {
      // Marks each document that belongs to the item and keeps them all, so the item can still be
      // found and refused by name when it is sold or counted.
      for (const document of await storedItem(maindb, item.item_id)) maindb.put({ ...document, deleted: '1' })
      return { message: 'Item successfully deleted' }
    }
  }),

  'items/saveInventoryRestApi': restCall({
    verb: 'put',
    right: 'items.update',
    input: stockChange,
    // Waits for the booking before it reports success; a refusal in countStock passes by the
    // message and reaches the client.
    answer: (context, change) => countStock(context, change).then(() => ({ message: 'Stock successfully updated' }))
  }),

  'items/updateBatch': restCall({
    verb: 'put',
    right: 'items.update',
    input: z.object({ item: batchChange }),
    answer: (context, { item }) => updateBatch(context, item).then(() => ({ message: 'Batch successfully updated' }))
  }),

  'items/updateItemImages': restCall({
    verb: 'put',
    right: 'items.update',
    takesMuch: true,
    input: z.object({ itemId: z.string().regex(/^item_\d+$/), imagesArr: images }),
    // The client sends the document key here and not the number. The pattern guarantees that
    // digits follow the prefix, so "item_12" becomes 12.
    async answer({ maindb }, { itemId, imagesArr }) {
      const [item] = await storedItem(maindb, Number(itemId.slice('item_'.length)))
      // Replaces the whole list, so images that are to stay must be sent again. The item comes
      // first among the documents found and is the only one written.
      item.info.images = imagesArr
      maindb.put(item)
      return { message: 'Images successfully updated' }
    }
  }),

  'items/export': restCall({
    verb: 'put',
    right: 'items.view',
    onlyReads: true,
    answer: async context => ({ items: await exportedRows(context) })
  }),
  'items/excel': restCall({ verb: 'get', right: 'items.view', onlyReads: true, answer: () => SHEET_HEADER }),
  'items/importItems2': importSheet,
  'items/doExcelImportRestApi': importSheet,

  'items/validateUniqueDetails': restCall({
    verb: 'post',
    noRight: ONLY_READS,
    onlyReads: true,
    input: z.object({ uids: z.array(field.optionalText), bIncludeSold }),
    answer: (context, request) => freeOrTaken(context, request.uids, request)
  }),
  'items/validateBulkUniqueDetails': restCall({
    verb: 'post',
    noRight: ONLY_READS,
    onlyReads: true,
    input: z.object({ uids: z.array(uniqueDetails), bIncludeSold }),
    // Lays the units out as single numbers: serial S1 with IMEI 351 is checked as "S1" and "351",
    // and each is named if it is taken.
    answer: (context, request) => freeOrTaken(context, request.uids.flatMap(uniqueNumbers), request)
  }),
  'items/validateSingleUniqueNumber': restCall({
    verb: 'post',
    noRight: ONLY_READS,
    onlyReads: true,
    input: z.object({
      uId: field.optionalText,
      bEdit: field.optional(field.flag),
      item_id: field.optional(field.id),
      bIncludeSold
    }),
    // The index knows holders by the key of their inventory, so editing item 5 leaves out
    // "inventory_5". Without bEdit no holder is left out.
    answer: (context, request) =>
      freeOrTaken(context, [request.uId], request, request.bEdit ? `inventory_${request.item_id}` : undefined)
  })
}

/** True when all numbers are free, else a text that names the taken ones. A sold unit may come back into stock. */
async function freeOrTaken(
  { shop }: CallContext,
  numbers: string[],
  { bIncludeSold }: { bIncludeSold: boolean },
  except?: string
): Promise<true | string> {
  const index = await catalogueIndex(shop)
  // A number is taken if at least one holder is not the excepted one. Held by inventory_5 alone it
  // is free while item 5 is edited; held by inventory_6 as well, it is taken.
  const taken = numbers.filter(number => index.holdersOf(number, bIncludeSold).some(id => id !== except))
  return taken.length ? `In use already: ${taken.join(', ')}` : true
}
