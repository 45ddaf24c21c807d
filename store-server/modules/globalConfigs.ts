/*
 * Makes the REST calls for the master data of a shop: categories, taxes, units, charges, profiles,
 * variants and the like. `family` builds the create, update and delete calls of one type from its
 * input schema, and variants have calls of their own because their values are numbered. Every
 * change, deletion included, ends in `update`, which checks the result and writes it. Entries are
 * marked as deleted and never removed, and `storedDocument` treats marked ones as gone.
 */
import { z } from 'zod'
import type { MasterDocument, MasterDocuments } from '../documents'
import * as field from '../fields'
import { refuseKnownEntry } from '../masterData/knownEntries'
import { refuseWhenUsed } from '../masterData/references'
import { changedVariant, MASTER_INPUT } from '../masterData/masterInput'
import { refuseTwoOfOneName } from '../masterData/taxNames'
import { changedValues, listedValues } from '../masterData/variantValues'
import { refuse } from '../refusal'
import { restCall, type CallContext, type RestCall, type RestCalls, type Verb } from '../restCalls'

type MasterType = keyof MasterDocuments

const CHANGE_RIGHT = 'itemManagement.view'
/** For the families whose entries the item form adds, too. */
const ITEM_FORM_RIGHTS = [CHANGE_RIGHT, 'items.create'] as const
/**
 * For these types creating also takes the rights of the item form. Changing and deleting always
 * need `CHANGE_RIGHT`.
 */
const OF_ITEM_FORM: readonly MasterType[] = ['subCategory', 'unit', 'discount', 'slab']

export const globalConfigs: RestCalls = {
  ...family('Category', 'category'),
  // Clients send the changes of sub-categories by POST, too.
  ...family('SubCategory', 'subCategory', { update: 'post', delete: 'post' }),
  ...family('Tax', 'tax'),
  ...family('Unit', 'unit'),
  ...family('Discount', 'discount'),
  ...family('Charge', 'charge'),
  ...family('Slab', 'slab'),
  ...family('Profile', 'profile'),
  ...family('PriceProfile', 'pProfile'),

  'globalConfigs/createVariant': restCall({
    verb: 'post',
    right: ITEM_FORM_RIGHTS,
    input: MASTER_INPUT.variant,
    // The client sends a list of values, which is turned into the stored form before it is saved.
    answer: (context, { name, values }) => create(context, 'variant', { name, values: listedValues(values) })
  }),
  'globalConfigs/updateVariant': restCall({
    verb: 'put',
    right: CHANGE_RIGHT,
    input: changedVariant,
    async answer(context, { id, name, values }) {
      const stored = await storedDocument(context, 'variant', id)
      // The stored values are needed as well: a new value must not get a number that was used
      // before, even by a deleted one.
      return update(context, stored, { name, values: changedValues(stored.values, values) })
    }
  }),
  'globalConfigs/deleteVariant': deleteCall('delete', 'variant')
}

/** `name` is the family's in the REST keys ("globalConfigs/createTax"), `type` that of its documents. */
function family(
  name: string,
  type: MasterType,
  verbs: { update: Verb; delete: Verb } = { update: 'put', delete: 'delete' }
): RestCalls {
  // The bare shape is reused, so that create and update check the same fields and update only adds
  // `id`.
  const { shape } = MASTER_INPUT[type]
  return {
    [`globalConfigs/create${name}`]: restCall({
      verb: 'post',
      right: OF_ITEM_FORM.includes(type) ? ITEM_FORM_RIGHTS : CHANGE_RIGHT,
      input: z.object(shape),
      answer: (context, fields) => create(context, type, fields)
    }),
    [`globalConfigs/update${name}`]: restCall({
      verb: verbs.update,
      right: CHANGE_RIGHT,
      input: z.object({ ...shape, id: field.id }),
      answer: async (context, fields) => update(context, await storedDocument(context, type, fields.id), fields)
    }),
    [`globalConfigs/delete${name}`]: deleteCall(verbs.delete, type)
  }
}

function deleteCall(verb: Verb, type: MasterType): RestCall {
  return restCall({
    verb,
    right: CHANGE_RIGHT,
    input: z.object({ id: field.id }),
    async answer(context, { id }) {
      const stored = await storedDocument(context, type, id)
      // Before the mark is set, or items, profiles or settings could point to an entry that is
      // gone.
      await refuseWhenUsed(context, type, stored)
      // Passing `deleted` as the only field keeps the rest of the document and makes `update` skip
      // its checks.
      return update(context, stored, { deleted: '1' })
    }
  })
}

async function create(context: CallContext, type: MasterType, fields: object): Promise<{ id: number }> {
  const id = await context.maindb.nextNumber(type)
  // A new entry is an update of a document that has nothing but its ids. With the number 2, a tax
  // starts as `tax_2` with the id 2.
  return update(context, { _id: `${type}_${id}`, id }, fields)
}

/** Fields that the client doesn't send stay as they are, such as a category's sub-categories. */
async function update(context: CallContext, stored: Pick<MasterDocument, '_id' | 'id'>, fields: object) {
  // Sent fields win over stored ones. A stored `{ name: 'Grain', subCat: [3] }` with `{ name:
  // 'Grains' }` keeps its `subCat`.
  const document = { ...stored, ...fields }
  // A deletion adds no name and no tax, so it isn't held up by a twin that the shop already has.
  if (!('deleted' in fields)) {
    await refuseKnownEntry(context, stored, document)
    // Only profiles have these lists. For the other types all three are undefined.
    const { liquorTaxes, normalTaxes, preparedTaxes } = document as Partial<MasterDocuments['profile']>
    await refuseTwoOfOneName(context.maindb, normalTaxes, preparedTaxes, liquorTaxes)
  }
  // Both checks refuse by throwing, so nothing is written unless they pass.
  context.maindb.put(document)
  return { id: stored.id }
}

async function storedDocument<Type extends MasterType>({ maindb }: CallContext, type: Type, id: number) {
  const stored = await maindb.get<MasterDocuments[Type]>(`${type}_${id}`)
  // A deleted entry gets the same 404 as one that never was, so it can be neither changed nor
  // deleted again.
  return stored && !stored.deleted ? stored : refuse('This entry does not exist any more.', 404)
}
