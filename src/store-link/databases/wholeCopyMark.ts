/** A note in the replica itself that it has once held all of the shop. It is never copied, and ends with the replica. */
import type { Database } from '../../platform/localDatabases'

const ID = '_local/wholeCopy'

export function wholeCopyMark(replica: Database): { isSet(): Promise<boolean>; set(): Promise<void> } {
  const isSet = () =>
    replica.get(ID).then(
      () => true,
      () => false
    )
  return {
    isSet,
    async set() {
      if (!(await isSet())) await replica.put({ _id: ID })
    }
  }
}
