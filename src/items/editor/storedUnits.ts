/**
 * The units and profile prices of the item whose details are open. Five members are those of the
 * unit rows too: they work on the stored units while the item is edited.
 */
import { toRaw } from 'vue'
import type { Services } from '../../core/services'
import type { EditorBase } from './editorBase'
import {
  hasBatchPrices,
  type Id,
  type ItemForm,
  type ShownInventory,
  type UnitEntries,
  type UnitEntry
} from './records'
import { carryOf, unitComputer } from './unitArithmetic'
import {
  confirmNewBaseUnit,
  HAS_CHILD_UNIT,
  LACKS_PRICE,
  noPendingPrices,
  type PendingPrices,
  type UnitRowsKit
} from './unitRows'

type Key = number | string
type BatchPosition = number | ''

export interface StoredUnitsKit {
  /** What the "Units" drop-down of an entry shows in place of its own unit, after a refusal. */
  tempUnit: Record<string, Id | undefined>
  /** A map sorts its number keys. This lists what was added or moved behind the rest, and the base unit last. */
  entriesInOrder<Entry extends object>(map: Record<string, Entry> | undefined, lastKey?: Key): [string, Entry][]
  /** Moves a unit entry or a profile price to another key, in each map given. */
  changeKey(chosenId: Key, previousKey: Key, map: Record<string, object>, secondMap?: Record<string, object>): void
  changeEditUnitCF(unitId: Key, refUnitId: Key, entries: UnitEntries, position: number): void

  addNew(positionOrUnitId: Key, batchPosition?: BatchPosition): void
  removeUnit(positionOrUnitId: Key, isEdit?: boolean): void
  addSalesPrice(pending: PendingPrices, positionOrUnitId: Key, isEdit?: boolean, batchPosition?: BatchPosition): void
  removeProfile(positionOrUnitId: Key, positionOrProfileId: Key, isEdit?: boolean, batchPosition?: BatchPosition): void
  setBaseUnit(unitId: Id, item: ItemForm): void
}

export interface UnitsHost extends EditorBase, Omit<UnitRowsKit, keyof StoredUnitsKit>, StoredUnitsKit {
  thisItemInventoryData?: ShownInventory
}

const blankEntry = (refUnitId: Key): UnitEntry => ({
  refUnitId: Number(refUnitId),
  factor: 1,
  purchasePrice: 0,
  mrp: 0,
  pProfilesData: {}
})

export function installStoredUnits(screen: UnitsHost, { appState }: Services): void {
  const { addNew, removeUnit, addSalesPrice, removeProfile, setBaseUnit } = screen
  const placedAt = new WeakMap<object, number>()
  let lastPlace = 0

  function putLast<Entry extends object>(map: Record<string, Entry>, key: Key, entry: Entry): void {
    placedAt.set(toRaw(entry), ++lastPlace)
    map[key] = entry
  }

  function unitsInView(batchPosition: BatchPosition = ''): UnitEntries {
    const { unitsInfo, batches } = screen.myItem
    const batch = hasBatchPrices(screen.myItem) && batchPosition !== '' ? batches?.[batchPosition] : undefined
    return batch?.unitsInfo ?? unitsInfo ?? {}
  }

  function removeEntry(unitId: Key): void {
    const entries = unitsInView()
    const isReferredTo = Object.values(entries).some(({ refUnitId }) => String(refUnitId) === String(unitId))
    if (isReferredTo) screen.showErrorPopUp(HAS_CHILD_UNIT)
    else delete entries[unitId]
  }

  function addPrice(pending: PendingPrices, unitId: Key, batchPosition?: BatchPosition): void {
    const { profileId, sellingPrice = 0, discountId = '' } = pending[unitId] ?? {}
    const id = String(profileId || screen.defaultPProfileId)
    const prices = unitsInView(batchPosition)[unitId].pProfilesData
    if (id in prices && !profileId) return screen.showErrorPopUp('Please choose the profile of this price.')
    if (id in prices) screen.showErrorPopUp('Profile Already Added')
    else if (!sellingPrice && !screen.myItem.bOTG) return screen.showErrorPopUp(LACKS_PRICE)
    else putLast(prices, id, { sellingPrice, discountId })
    screen.pProfilesData = { ...pending, ...noPendingPrices(unitId) }
  }

  function removePrice(unitId: Key, profileId: Key, batchPosition?: BatchPosition): void {
    const prices = unitsInView(batchPosition)[unitId]?.pProfilesData
    if (prices?.[profileId]) delete prices[profileId]
    else screen.showErrorPopUp('Profile Is Not Added')
  }

  function changeBaseUnit(item: ItemForm): void {
    // Stock is counted in the base unit: 24 pieces would become 24 boxes.
    if (screen.thisItemInventoryData?.inventory.some(({ trans_inventory }) => trans_inventory)) {
      item.baseUnitId = screen.previousUnit
      return screen.showErrorPopUp('The base unit cannot be changed once stock has been booked.')
    }
    confirmNewBaseUnit(screen, item, Object.keys(item.unitsInfo ?? {}).length, () => {
      const base = (item.defaultSellingUnitId = item.defaultPurchaseUnitId = item.baseUnitId ?? '')
      item.unitsInfo = { [base]: blankEntry(base) }
    })
  }

  const members: StoredUnitsKit = {
    tempUnit: {},
    entriesInOrder(map = {}, lastKey) {
      const place = ([key, entry]: [string, object]) =>
        key === String(lastKey) ? lastPlace + 1 : (placedAt.get(toRaw(entry)) ?? 0)
      return Object.entries(map).sort((one, other) => place(one) - place(other))
    },
    changeKey(chosenId, previousKey, ...maps) {
      if (chosenId in maps[0]) {
        screen.tempUnit[previousKey] = ''
        return screen.showErrorPopUp('Unit already exists for item')
      }
      screen.tempUnit = {}
      for (const map of maps) {
        if (!map?.[previousKey]) continue
        putLast(map, chosenId, map[previousKey])
        delete map[previousKey]
      }
    },
    changeEditUnitCF(unitId, refUnitId, entries, position) {
      const carry = carryOf(entries[unitId], entries[refUnitId], position)
      if (carry) unitComputer(appState).followEntries(carry)
    },
    addNew: (key, batchPosition) =>
      screen.viewItem.edit ? putLast(unitsInView(batchPosition), '', blankEntry(key)) : addNew(key),
    removeUnit: (key, isEdit) => (isEdit ? removeEntry(key) : removeUnit(key)),
    addSalesPrice: (pending, key, isEdit, batchPosition) =>
      isEdit ? addPrice(pending, key, batchPosition) : addSalesPrice(pending, key),
    removeProfile: (key, entry, isEdit, batchPosition) =>
      isEdit ? removePrice(key, entry, batchPosition) : removeProfile(key, entry),
    setBaseUnit: (unitId, item) => (screen.viewItem.edit ? changeBaseUnit(item) : setBaseUnit(unitId, item))
  }
  Object.assign(screen, members)
}
