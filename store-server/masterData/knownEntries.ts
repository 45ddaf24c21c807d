import type { MasterDocument } from '../documents'
import type { DocumentStore } from '../documentStore'
import { refuse } from '../refusal'

type Entry = Pick<MasterDocument, '_id'> & { name?: string; percent?: number; discount?: number }

/** In lists nobody could tell two of one label apart. "GST" may have many rates, but each once. */
export async function refuseKnownEntry(maindb: DocumentStore, stored: Entry, changed: Entry): Promise<void> {
  const label = labelOf(changed)
  const isSame = (one: Entry) => labelOf(one).toLowerCase() === label.toLowerCase()
  if (isSame(stored)) return
  const [type] = changed._id.split('_')
  const others = (await maindb.list<Entry>(type)).filter(({ _id }) => _id !== changed._id)
  if (others.some(isSame)) refuse(`There is already an entry "${label}".`)
}

function labelOf({ name = '', percent, discount = percent }: Entry): string {
  return discount === undefined ? name : `${name} ${discount}%`
}
