/** The editor of one prepared item's bill of materials. */
import { onScopeDispose, shallowRef } from 'vue'
import type { Services } from '../../core/services'
import type { ItemDocument } from '../../catalogue/itemDocuments'
import type { ListedItem } from '../../catalogue/itemRecords'
import type { BomData, BomIngredient } from '../../catalogue/productionDocuments'
import { changesOf } from '../../common/asText'
import { withDifference } from '../../common/withDifference'
import { writeOnce } from '../../common/writeOnce'
import { presentDocument } from '../../store-link/databases/presentData'
import { installPickingKit, type PickingKit } from '../pickingKit'
import { costOfRow, dependsOn, type RowCost } from '../reckoning/billCost'
import { billOf, deletedItem, pantryOf, readPantry, variantsProblem, type StockedItem } from '../reckoning/pantry'
import { quantitiesProblem, unitOptions, type UnitOption } from '../units'
import { wait } from '../../core/wait'

/** A number is absent while its field is empty. */
type Typed<Record, Name extends keyof Record> = Omit<Record, Name> & Partial<Pick<Record, Name>>
/**
 * Only the quantity may be absent. entryOf turns an absent one into 0 before a row is costed or
 * sent.
 */
type BomRow = Typed<BomIngredient, 'orderQuantity'>

interface RowFacts extends RowCost {
  name: string
  /** Of one of the row's unit. */
  purchasePrice?: number
  units: UnitOption[]
}

export interface CreateBomScreen extends PickingKit {
  preparedName: string
  /** Absent until the item has been read. */
  bomData?: Typed<BomData, 'factor'>
  isExisting: boolean
  bomUnits: UnitOption[]
  rows: BomRow[]
  factsOf(row: BomRow): RowFacts
  /** Of one of the bill's unit. */
  costOfOne(): number
  clearCart(): void
  /** What is still missing before the bill can be saved. */
  missing(): string | undefined
  saveBom(): Promise<void>
  deleteBom(): Promise<void>

  placeholders: { id: number }[]
  noMoreItemsAvailable: boolean
  /** The step of an endless list. */
  loadMore(count: number, done?: () => void): void
}

const LEAVE_AFTER_MS = 200
const MOST_PLACEHOLDERS = 99

export function createBomCntrlr(screen: CreateBomScreen, services: Services): void {
  const { COMMONFUNC, itemsServerApis, navHandler } = services
  const prepared = COMMONFUNC.getSelectedBom()
  // A shallow ref notices only a new value, not a change inside it, so read replaces the whole
  // pantry instead of adding to its map.
  const pantry = shallowRef(pantryOf(services, new Map()))
  let opened: BomData | undefined
  let isLeft = false
  // Lets send find out after its pause that the user has gone elsewhere. The second argument keeps
  // Vue from warning when there is no active scope.
  onScopeDispose(() => (isLeft = true), true)

  async function read(itemId: string): Promise<StockedItem> {
    const { items } = await readPantry(services, [itemId])
    // The old items are taken after the wait, so two reads at once don't drop each other's
    // results. An item read again replaces its older entry; the others stay for the rows that use
    // them.
    pantry.value = pantryOf(services, new Map([...pantry.value.items, ...items]))
    const item = items.get(itemId)
    if (!item) throw deletedItem(itemId).problem
    return item
  }

  async function start(): Promise<void> {
    if (!prepared) return navHandler.popAllAndPush('app.bom')
    const item = await read(prepared._id)
    opened = item.bomData
    // The clone keeps typing away from `opened`, which save needs unchanged as the starting point
    // of its comparison. Without a stored bill the clone is undefined and a new bill takes its
    // place.
    screen.bomData = structuredClone(opened) ?? newBill(item)
    screen.isExisting = Boolean(item.bomData)
    // The units of the last batch count; an item with no batches gives its own.
    screen.bomUnits = unitOptions(services, (item.batches.at(-1) ?? item).unitsInfo)
    // A new array around the same row objects: rows added or cleared here don't reach bomData,
    // which is why save builds the ingredients from the rows.
    screen.rows = [...screen.bomData.ingredient_info]
    typed.note()
  }

  // start uses this constant although it stands above it. That works because start runs in a
  // microtask, after the set-up has come to its end.
  const typed = changesOf(() => [screen.bomData, screen.rows])

  function refusalOf(item: StockedItem): string | undefined {
    if (item._id === prepared?._id) return 'You cannot add same item.'
    if (item.hasVariants) return variantsProblem(item)
    if (item.ItemType === 'Prepared' && !billOf(item)) return `Please create bom first for ${item.name} then add.`
    // Keeps bills from forming a circle: if dough is made with sauce, dough can't become an
    // ingredient of sauce.
    if (prepared && dependsOn(pantry.value, item._id, prepared._id))
      return `${item.name} depends on ${prepared.name}. So you cannot add.`
  }

  async function add({ _id }: ListedItem): Promise<void> {
    // start replaces the rows, so an item added before it has finished would be lost.
    await started
    // Read before the checks and before the row is added: both the refusal and the costs of the
    // row look the item up in the pantry.
    const item = await read(_id)
    const refusal = refusalOf(item)
    if (refusal) return screen.showAlertPopup('Alert!', refusal)
    const row = screen.rows.find(({ ingredientsId }) => ingredientsId === _id)
    // An item has one row at most. Picking it again adds 1 in the row's own unit, so 2.5 becomes
    // 3.5 and an empty quantity becomes 1.
    if (row) row.orderQuantity = (row.orderQuantity ?? 0) + 1
    else screen.rows.push({ unitId: item.defaultPurchaseUnitId, orderQuantity: 1, ingredientsId: _id })
    screen.shake()
  }

  async function save(): Promise<void> {
    if (!screen.bomData || screen.missing()) return
    // An emptied field counts as 0 and is refused below, so a bill can't be sent without a factor.
    const { factor = 0 } = screen.bomData
    if (factor <= 0) return screen.showAlertPopup('Alert!', 'Factor should not be 0 or empty')
    // Only the first problem is shown; the next one appears when the user saves again.
    const problem = screen.rows.map(row => screen.factsOf(row).problem).find(Boolean)
    if (problem) return screen.showAlertPopup('Alert!', problem)
    const edited = { ...screen.bomData, factor, ingredient_info: screen.rows.map(entryOf) }
    // The bill is read once more because it may have changed since it was opened. withDifference
    // gets three states: stored now, as opened and as edited. If no bill is stored now, the edited
    // one is sent whole.
    const { info } = await presentDocument<ItemDocument>(services, edited.prepared_item_id)
    await send(info.bomData ? withDifference(info.bomData, opened ?? {}, edited) : edited)
  }

  // Serves saving and deleting: a whole bill is stored, while the id of the prepared item alone
  // stands for a deletion. If the write fails, the steps after it don't run and the user stays
  // here with the rows.
  async function send(bill: BomData | Pick<BomData, 'prepared_item_id'>): Promise<void> {
    await writeOnce(services, { what: 'The change of the BOM', send: () => itemsServerApis.getAitemByDoc(bill) })
    // Comes before leaving, so that what has just been sent no longer counts as unsaved.
    typed.note()
    screen.closeIngListModal()
    await wait(LEAVE_AFTER_MS)
    // The user may have left during the pause; going to the list then would pull him away from
    // another screen.
    if (!isLeft) navHandler.popAllAndPush('app.bom')
  }

  installPickingKit(screen, services, {
    listTemplate: 'Bom/templates/modal/iCreateBomInfoModal',
    pickItem: item => add(item).catch(screen.handleError)
  })
  const members: Omit<CreateBomScreen, keyof PickingKit> = {
    preparedName: prepared?.name ?? '',
    isExisting: false,
    bomUnits: [],
    rows: [],
    // Worked out from the pantry at each call, so a changed quantity or unit shows at once. For an
    // item the pantry lacks, the name comes from deletedItem and the purchase price is undefined.
    factsOf(row) {
      const item = pantry.value.items.get(row.ingredientsId)
      return {
        name: (item ?? deletedItem(row.ingredientsId)).name,
        purchasePrice: item?.unitsInfo[row.unitId]?.purchasePrice,
        units: unitOptions(services, item?.unitsInfo),
        ...costOfRow(pantry.value, entryOf(row))
      }
    },
    // Rows costing 30 and 20 with a factor of 4 give 12.5. An empty or zero factor divides by 1,
    // giving 50 instead of Infinity.
    costOfOne: () =>
      screen.rows.reduce((sum, row) => sum + screen.factsOf(row).totalCost, 0) / (screen.bomData?.factor || 1),
    clearCart: () => void (screen.rows = []),
    // The first gap found is the one reported: no rows, then the variants of the dish itself, then
    // the quantities. save stops silently while there is one.
    missing() {
      if (!screen.rows.length) return 'Add an ingredient.'
      const ofDish = variantsProblem(pantry.value.items.get(prepared?._id ?? ''))
      return ofDish ?? quantitiesProblem(screen.rows.map(row => row.orderQuantity))
    },
    saveBom: () => screen.runAlone(save),
    // Does nothing when the screen was opened without a prepared item.
    deleteBom: () => screen.runAlone(() => prepared && send({ prepared_item_id: prepared._id })),

    placeholders: [],
    noMoreItemsAvailable: false,
    loadMore(count, done) {
      for (let place = 0; place < count; place++) screen.placeholders[place] = { id: screen.placeholders.length }
      if (screen.placeholders.length === MOST_PLACEHOLDERS) screen.noMoreItemsAvailable = true
      done?.()
    }
  }
  Object.assign(screen, members)
  // The members have to be on the screen by now, since the comparison reads the rows. start notes
  // the state again once the stored bill is in.
  typed.note()
  screen.keepUnsaved(typed.isChanged)
  // A screen can't be left while it is still being set up.
  const started = Promise.resolve().then(start).catch(screen.handleError)
}

/**
 * Picks exactly the three stored fields, so anything else on a row stays out of the bill. Costing
 * and saving both use it and therefore work with the same numbers.
 */
const entryOf = ({ unitId, orderQuantity = 0, ingredientsId }: BomRow): BomIngredient => ({
  unitId,
  orderQuantity,
  ingredientsId
})

/**
 * Both ids come from one moment and so agree: at 1000 ms, bom_id is 1000 and _id is "bom_1000".
 * The bill exists only on the screen until it is saved.
 */
function newBill({ _id, defaultSellingUnitId }: StockedItem): BomData {
  const now = new Date()
  return {
    bom_id: now.getTime(),
    _id: `bom_${now.getTime()}`,
    prepared_item_id: _id,
    unitId: defaultSellingUnitId,
    factor: 1,
    ingredient_info: [],
    recipe: null,
    avgTime: null,
    selectedDifficultyLevel: 0,
    nutrition: [],
    created_date: now.toISOString(),
    created_by: null,
    updated_date: null,
    updated_by: null,
    status: 'active',
    dirty: true
  }
}
