/** The shop's production plans in memory, and what the three plan screens hand to one another. */
import type { Services } from '../core/services'
import type { FullItem } from '../catalogue/itemRecords'
import type { PlanDocument, PlanEntry } from '../catalogue/productionDocuments'
import type { ChosenBom } from '../common/COMMONFUNC/handOvers'
import type { PouchDbItem } from '../store-link/databases/documentCollection'
import { deletedItem } from './reckoning/pantry'

declare module '../common/COMMONFUNC/handOvers' {
  interface ChosenBom extends Partial<FullItem> {
    _id: string
    name: string
    baseUnitId: number
    unitId: number
    /** Absent while its field is empty. */
    bomQuantity?: number
    /** Why it can't be made any more. */
    problem?: string
  }
}

export type Plan = PouchDbItem<PlanDocument>

export interface RecipeDataSvc {
  /** The same array for good; reading it in a template or computed follows its changes. */
  getAllPPs(): readonly Plan[]
  /** @unused */
  getPPById(documentId: string): Plan | undefined
  /** The stored plan that is being worked on; null for a new one. */
  setExistingPpData(plan: Plan | null): void
  getExistingPpData(): Plan | null | undefined
  /** A plan was submitted, and the list has not said so yet. */
  setSubmitProdPlanFinalResp(isSubmitted: boolean): void
  getSubmitProdPlanFinalResp(): boolean | undefined
  filterAttrofBomList(chosen: readonly ChosenBom[]): PlanEntry[]
  filterAttrofBomList(chosen?: readonly ChosenBom[]): PlanEntry[] | undefined
  /** The items of a plan's entries, in their order. One that was deleted keeps its place, with a `problem`. */
  loadExistingBomData(entries: readonly PlanEntry[]): Promise<ChosenBom[]>
}

export function recipeDataSvc(services: Services): RecipeDataSvc {
  const plans = services.pouchChangesEventHelper.createCollection<PlanDocument>()
  const recipeMasterData: { ppData?: Plan | null; isComingFromPPDetails?: boolean } = {}

  services.pouchPreChangesHelper.listenToMainDBChanges<PlanDocument>('pp', {
    handle({ id, doc, isRemoved }) {
      if (isRemoved || doc.deleted === '1') plans.remove(id)
      else plans.put(doc)
    },
    reset() {
      plans.clear()
      plans.raiseVersion()
    },
    batchDone: () => plans.raiseVersion()
  })

  async function itemOf({ item_id, quantity, unitId, baseUnitId }: PlanEntry): Promise<ChosenBom> {
    const { itemDataSvc } = services
    const item = itemDataSvc.getItemCollectionItemById(item_id) && (await itemDataSvc.getFullItemJson(item_id))
    return { ...(item ?? { _id: item_id, ...deletedItem(item_id) }), bomQuantity: quantity, unitId, baseUnitId }
  }

  return {
    getAllPPs: () => plans.list,
    getPPById: id => plans.get(id),
    setExistingPpData: plan => void (recipeMasterData.ppData = plan),
    getExistingPpData: () => recipeMasterData.ppData,
    setSubmitProdPlanFinalResp: isSubmitted => void (recipeMasterData.isComingFromPPDetails = isSubmitted),
    getSubmitProdPlanFinalResp: () => recipeMasterData.isComingFromPPDetails,
    filterAttrofBomList,
    loadExistingBomData: entries => Promise.all(entries.map(itemOf))
  }
}

function filterAttrofBomList(chosen: readonly ChosenBom[]): PlanEntry[]
function filterAttrofBomList(chosen?: readonly ChosenBom[]): PlanEntry[] | undefined
function filterAttrofBomList(chosen?: readonly ChosenBom[]): PlanEntry[] | undefined {
  return chosen?.map(({ _id, bomQuantity = 0, baseUnitId, unitId }) => ({
    item_id: _id,
    quantity: bomQuantity,
    baseUnitId,
    unitId
  }))
}
