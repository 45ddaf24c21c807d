import type { DndList } from '../crmRecords'

/** The newest list. Of two that are equally new, the one that comes first. */
export function currentDndList(lists: readonly DndList[]): DndList | undefined {
  const isNewer = (list: DndList, other: DndList) => (list.lastUpdated ?? 0) > (other.lastUpdated ?? 0)
  return lists.length > 0 ? lists.reduce((current, list) => (isNewer(list, current) ? list : current)) : undefined
}
