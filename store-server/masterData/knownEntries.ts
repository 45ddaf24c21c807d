import type { MasterDocument } from '../documents'
import { percentText } from '../../src/common/numbers/money'
import { refuse } from '../refusal'
import type { CallContext } from '../restCalls'

type Entry = Pick<MasterDocument, '_id'> & { name?: string; percent?: number; discount?: number }

/** In lists nobody could tell two of one label apart. "GST" may have many rates, but each once. */
export async function refuseKnownEntry(
  { maindb, settings }: CallContext,
  stored: Entry,
  changed: Entry
): Promise<void> {
  const labelOf = ({ name = '', percent, discount = percent }: Entry) =>
    discount === undefined ? name : `${name} ${percentText(discount, settings)}`
  const label = labelOf(changed)
  const isSame = (one: Entry) => labelOf(one).toLowerCase() === label.toLowerCase()
  if (isSame(stored)) return
  const [type] = changed._id.split('_')
  const others = (await maindb.list<Entry>(type)).filter(({ _id }) => _id !== changed._id)
  if (others.some(isSame)) refuse(`There is already an entry "${label}".`)
}
