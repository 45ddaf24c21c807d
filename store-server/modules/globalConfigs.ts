import { checkMasterData } from '../masterData/checkMasterData'
import { refuseWhenUsed } from '../masterData/itemReferences'
import { changedValues, listedValues } from '../masterData/variantValues'
import type { MasterDocument, MasterDocuments } from '../documents'
import { refuse } from '../refusal'
import type { CallContext, RestCall, RestCalls, Verb } from '../restCalls'

type MasterType = keyof MasterDocuments

/** A document as clients hold it: with its place in their list and the item counts that they keep themselves. */
type SentDocument = Record<string, unknown>

type StoredFields = MasterDocument & Record<string, unknown>

const CLIENT_FIELDS = ['$index', 'itemCount', 'salesItemCount', 'purchaseItemCount']

/** Each family's name in the REST keys ("globalConfigs/createTax") and the type of its documents. */
const FAMILIES: Record<string, MasterType> = {
  Category: 'category',
  SubCategory: 'subCategory',
  Tax: 'tax',
  Unit: 'unit',
  Discount: 'discount',
  Variant: 'variant',
  Charge: 'charge',
  Slab: 'slab',
  Profile: 'profile',
  PriceProfile: 'pProfile'
}

export const globalConfigs: RestCalls = Object.fromEntries(
  Object.entries(FAMILIES).flatMap(([family, type]) => {
    // Clients send the changes of sub-categories by POST, too.
    const verb = (usual: Verb): Verb => (type === 'subCategory' ? 'post' : usual)
    return [
      [
        `globalConfigs/create${family}`,
        { verb: 'post', answer: (context, sent: SentDocument) => create(context, type, sent) }
      ],
      [
        `globalConfigs/update${family}`,
        { verb: verb('put'), answer: (context, sent: SentDocument) => update(context, type, sent) }
      ],
      [
        `globalConfigs/delete${family}`,
        { verb: verb('delete'), answer: (context, sent: SentDocument) => remove(context, type, sent) }
      ]
    ] satisfies [string, RestCall][]
  })
)

async function create({ maindb }: CallContext, type: MasterType, sent: SentDocument): Promise<{ id: number }> {
  const fields = storedFields(sent)
  if (type === 'variant') fields.values = listedValues(fields.values)
  checkMasterData(type, fields)
  const id = await maindb.nextNumber(type)
  maindb.put({ ...fields, _id: `${type}_${id}`, id } as StoredFields)
  return { id }
}

/** Fields that the client doesn't send stay as they are, such as a category's sub-categories. */
async function update(context: CallContext, type: MasterType, sent: SentDocument): Promise<{ id: number }> {
  const stored = await storedDocument(context, type, sent)
  const fields: StoredFields = { ...stored, ...storedFields(sent), _id: stored._id, id: stored.id }
  if (type === 'variant') fields.values = changedValues(stored.values, fields.values)
  checkMasterData(type, fields)
  context.maindb.put(fields)
  return { id: stored.id }
}

async function remove(context: CallContext, type: MasterType, sent: SentDocument): Promise<{ id: number }> {
  const stored = await storedDocument(context, type, sent)
  await refuseWhenUsed(context.maindb, type, stored)
  context.maindb.put({ ...stored, deleted: '1' })
  return { id: stored.id }
}

function storedFields(sent: SentDocument): SentDocument {
  return Object.fromEntries(Object.entries(sent).filter(([field]) => !CLIENT_FIELDS.includes(field)))
}

async function storedDocument({ maindb }: CallContext, type: MasterType, { id }: SentDocument): Promise<StoredFields> {
  const stored = await maindb.get<StoredFields>(`${type}_${String(id)}`)
  return stored && !stored.deleted ? stored : refuse('This entry does not exist any more.', 404)
}
