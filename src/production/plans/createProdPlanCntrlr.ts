/** Which prepared items a plan makes, and how many of each. */
import { watch } from 'vue'
import type { Services } from '../../core/services'
import type { ListedItem } from '../../catalogue/itemRecords'
import type { BomData, PlanEntry } from '../../catalogue/productionDocuments'
import type { ChosenBom } from '../../common/COMMONFUNC/handOvers'
import { installPickingKit, type PickingKit } from '../pickingKit'
import { variantsProblem } from '../reckoning/pantry'
import { quantitiesProblem, unitOptions, type UnitOption } from '../units'
import { isEqual } from './planRecord'

export interface CreateProdPlanScreen extends PickingKit {
  /**
   * Holds one row per item: picking an item again raises its quantity. The comparison with the
   * stored plan relies on that.
   */
  selectedBomList: ChosenBom[]
  /** For the cards, by the id of the item's document. */
  bills: Record<string, BomData | undefined>
  addIngredientsToList(item: ListedItem): Promise<void>
  selectUnitOption(item: ChosenBom): UnitOption[]
  deleteABom(index: number): void
  clearCart(): void
  /** What is still missing before the user can go on. */
  missing(): string | undefined
  goToProdPlanDetails(): void
}

export function createProdPlanCntrlr(screen: CreateProdPlanScreen, services: Services): void {
  const { COMMONFUNC, itemDataSvc, navHandler, recipeDataSvc } = services
  // Stays empty for a new plan, so the first chosen item already counts as an unsaved change.
  let asStored: PlanEntry[] = []

  async function start(): Promise<void> {
    const plan = recipeDataSvc.getExistingPpData()
    // An approved plan isn't open to another choice; the user is sent back to the list before
    // anything is loaded.
    if (plan?.status === 'approved') return navHandler.popAllAndPush('app.productionPlanning')
    const entries = plan?.bomList ?? []
    // A choice handed over earlier, as when the user comes back from the details, wins over the
    // stored list. That holds for an empty one too, since only null or undefined leads to loading.
    screen.selectedBomList = COMMONFUNC.getSelectedBomListForPP() ?? (await recipeDataSvc.loadExistingBomData(entries))
    // Set after the list has been loaded. During the wait both sides are still empty; set earlier,
    // the stored entries would differ from the empty list and look like an unsaved change.
    asStored = entries
  }

  async function readBills(): Promise<void> {
    // Has to finish before the next line reads the list of bills. The record is then replaced as a
    // whole, so a bill that is gone disappears from the cards too.
    await itemDataSvc.filterBomList()
    screen.bills = Object.fromEntries(itemDataSvc.getAllBomList().map(({ _id, bomData }) => [_id, bomData]))
  }

  installPickingKit(screen, services, {
    listTemplate: 'ProductionPlanning/templates/modal/iBomListDetails',
    isOnlyPrepared: true,
    startsWithAll: true,
    pickItem: item => screen.addIngredientsToList(item)
  })
  const members: Omit<CreateProdPlanScreen, keyof PickingKit> = {
    selectedBomList: [],
    bills: {},
    async addIngredientsToList({ _id, name }) {
      // start replaces the list, so a row added before it has finished would be lost.
      await started
      const item = await itemDataSvc.getFullItemJson(_id)
      // Also guards the new row below, which takes its unit from the bill.
      if (!item?.bomData) return screen.showAlertPopup('Alert!', `Please create bom first for ${name} then add.`)
      if (item.hasVariants) return screen.showAlertPopup('Alert!', variantsProblem(item) ?? '')
      const row = screen.selectedBomList.find(chosen => chosen._id === _id)
      // A repeated pick adds 1 and leaves the unit as chosen: 3 becomes 4, and an empty quantity
      // becomes 1.
      if (row) row.bomQuantity = (row.bomQuantity ?? 0) + 1
      else screen.selectedBomList.push({ ...item, bomQuantity: 1, unitId: item.bomData.unitId })
      screen.shake()
    },
    selectUnitOption: item => unitOptions(services, item.unitsInfo),
    deleteABom: index => void screen.selectedBomList.splice(index, 1),
    // Empties the array in place, as deleteABom does, so whoever holds the list sees the change.
    clearCart: () => void screen.selectedBomList.splice(0),
    missing: () => quantitiesProblem(screen.selectedBomList.map(row => row.bomQuantity)),
    goToProdPlanDetails() {
      // Opens the list instead of going on, so the user can fill in the quantity that is missing.
      if (screen.missing()) return void screen.showIngListModal()
      // Has to come before the push: the details read the choice once, while they are being set
      // up.
      COMMONFUNC.setSelectedBomListForPP(screen.selectedBomList)
      screen.closeIngListModal()
      navHandler.push('app.productionPlanningDetails')
    }
  }
  Object.assign(screen, members)
  // Compares contents and doesn't count edits: a quantity changed from 2 to 3 and back to 2 leaves
  // nothing unsaved, nor does another order of the rows.
  screen.keepUnsaved(() => !isEqual(asStored, recipeDataSvc.filterAttrofBomList(screen.selectedBomList)))
  // A screen can't be left while it is still being set up.
  const started = Promise.resolve().then(start).catch(screen.handleError)

  // A bill that was saved a moment ago may arrive while the cards are on show.
  watch(
    () => screen.itemsList.filter(({ _id, bHasBOMData }) => bHasBOMData && !screen.bills[_id]).length,
    unread => unread && readBills().catch(screen.handleError),
    { immediate: true }
  )
}
