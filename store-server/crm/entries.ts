import type { DocumentStore } from '../documentStore'
import type { StoredDocument } from '../documents'
import { refuse } from '../refusal'

/** An id of another type is as unknown as one that was never given: no call reaches beyond its own documents. */
export async function findEntry<Doc extends StoredDocument>(store: DocumentStore, type: string, id: string) {
  const document = id.startsWith(`${type}_`) ? await store.get<Doc>(id) : undefined
  return document?.deleted ? undefined : document
}

export async function existingEntry<Doc extends StoredDocument>(store: DocumentStore, type: string, id: string) {
  return (await findEntry<Doc>(store, type, id)) ?? refuse('This entry is not there any more.')
}

/** Creates, replaces or removes, as the record says. */
export async function saveEntry<Sent extends { _id?: string; deleted?: boolean }>(
  store: DocumentStore,
  type: string,
  { deleted, ...fields }: Sent
): Promise<{ _id: string }> {
  const isNew = !fields._id && !deleted
  const { _id } = isNew
    ? { _id: `${type}_${await store.nextNumber(type)}` }
    : await existingEntry(store, type, fields._id ?? '')
  if (deleted) store.remove(_id)
  else store.put({ ...fields, _id })
  return { _id }
}
