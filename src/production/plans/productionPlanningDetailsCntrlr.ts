/** What a plan takes from stock and what it costs; here it is submitted, approved or reverted. */
import type { Services } from '../../core/services'
import type { PlanDocument, PlanEntry, PlanStatus, SentPlan } from '../../catalogue/productionDocuments'
import type { ChosenBom } from '../../common/COMMONFUNC/handOvers'
import { changesOf } from '../../common/asText'
import { withDifference } from '../../common/withDifference'
import { presentDocument } from '../../store-link/databases/presentData'
import { readPantry, type Pantry } from '../reckoning/pantry'
import {
  filterAttrofBomIngList,
  getCollectionItemBasicInfoFromIngredientsList,
  getIngredientsList,
  getStock,
  lacksQuantity,
  type IngredientRow
} from '../reckoning/planRows'
import { unitOptions, type UnitOption } from '../units'
import { installPlanReceipt, type PlanReceiptKit } from './planReceipt'
import { initPpObj, isEqual, reopenedPlan } from './planRecord'
import { sendPlan } from './sendPlan'
import { inTurn } from '../../core/inTurn'

export interface PlanDetailsScreen extends PlanReceiptKit {
  pp: SentPlan
  planTime?: Date
  isApproved: boolean
  bomList: ChosenBom[]
  allIngredientsitem: IngredientRow[]
  /** Why there are no rows: the bills form a circle, or could not be read. */
  rowsProblem?: string
  /** The one row whose quantity can be typed. */
  bomIndex?: number
  selectUnitOption(item: ChosenBom): UnitOption[]
  selectUnitIngOption(row: IngredientRow): UnitOption[]

  /** Called at each change of a quantity. */
  costRows(): Promise<void>
  /** Called when the user leaves the field of a quantity. */
  reCalculateAllPrice(row: IngredientRow): Promise<void>
  deleteIngredient(index: number): Promise<void>
  resetToPreviousState(): Promise<void>

  /** What is still missing before "Submit" and "Approve" can be pressed. */
  missing(): string | undefined
  submitProPlaning(): Promise<void>
  approveProdPlan(): Promise<void>
  revertApprovedProdPlan(): Promise<void>
  /** @unused */
  printPpReceipt(): Promise<void>
}

const isApproved = ({ status }: PlanDocument) => status === 'approved'

export function productionPlanningDetailsCntrlr(screen: PlanDetailsScreen, services: Services): void {
  const { COMMONFUNC, itemsServerApis, navHandler, recipeDataSvc } = services
  const bomList = COMMONFUNC.getSelectedBomListForPP() ?? []
  const chosen = recipeDataSvc.filterAttrofBomList(bomList)
  const stored = recipeDataSvc.getExistingPpData()
  const isUnchanged = stored && isEqual(stored.bomList, chosen)
  /** Runs take turns, and each costs the rows as they stand after its read: no result is ever an old one. */
  const afterTheLast = inTurn()

  function show(pantry: Pantry, made: IngredientRow[]): void {
    const { rows, total } = getStock(pantry, made)
    screen.allIngredientsitem = rows
    screen.pp.total = total
  }

  const makeRows = (entries: PlanEntry[], make: (pantry: Pantry, entries: PlanEntry[]) => IngredientRow[]) =>
    afterTheLast(async () => {
      Object.assign(screen, { rowsProblem: undefined, bomIndex: undefined })
      try {
        const pantry = await readPantry(
          services,
          entries.map(({ item_id }) => item_id)
        )
        show(pantry, make(pantry, entries))
      } catch (error) {
        Object.assign(screen, { allIngredientsitem: [], rowsProblem: error instanceof Error ? error.message : error })
        screen.pp.total = 0
      }
    })

  const cost = () =>
    afterTheLast(async () => {
      const pantry = await readPantry(
        services,
        screen.allIngredientsitem.map(row => row.ingredientsId)
      )
      show(pantry, screen.allIngredientsitem)
    })

  /** By the stock of this moment. Throws what keeps the plan from being stored. */
  async function completePlan(): Promise<void> {
    await cost()
    const problems = [...screen.bomList, ...screen.allIngredientsitem].flatMap(({ problem }) => problem ?? [])
    const obstacle = screen.rowsProblem || problems.join(' ') || screen.missing()
    if (obstacle) throw obstacle
    screen.pp.ingredientList = filterAttrofBomIngList(screen.allIngredientsitem)
    screen.pp.ppTimeStamp = screen.planTime?.getTime() ?? null
    screen.pp.createdTs ??= Date.now()
  }

  async function isShortageAccepted(): Promise<boolean> {
    const short = screen.allIngredientsitem.filter(row => row.deficiencyStock > 0).map(({ name }) => name)
    if (!short.length) return true
    const text = `${short.join(', ')} donot have enough stock. Proceed further.`
    return new Promise(resolve =>
      screen.confirmPopup(
        text,
        'Stock is Less.',
        () => resolve(true),
        () => resolve(false)
      )
    )
  }

  /** Another device may have changed the plan since it was opened here. Nobody approves quantities that he has not seen. */
  async function takeOtherChanges(): Promise<void> {
    if (!stored) return
    const present = await presentDocument<PlanDocument>(services, stored._id)
    // Its goods would be taken from stock, or given back, a second time.
    if (isApproved(present) !== isApproved(stored))
      throw `This plan ${isApproved(present) ? 'is approved already' : 'is not approved any more'}. Please open it again.`
    const goodsOf = ({ bomList, ingredientList }: PlanDocument) => JSON.stringify([bomList, ingredientList])
    if (goodsOf(present) !== goodsOf(stored))
      throw 'Somebody else has changed the quantities of this plan meanwhile. Please open it again.'
    screen.pp = withDifference(reopenedPlan(present), reopenedPlan(stored), screen.pp)
  }

  async function send(status: PlanStatus, call: (plan: SentPlan) => Promise<unknown>): Promise<void> {
    await takeOtherChanges()
    await sendPlan(services, screen.pp, status, call)
  }

  /** The stock and the costs beside it change by themselves. */
  const typed = changesOf(() => {
    const quantities = screen.allIngredientsitem.map(({ ingredientsId, orderQuantity }) => [
      ingredientsId,
      orderQuantity
    ])
    return [screen.pp.name, screen.planTime, quantities]
  })

  const showList = () => navHandler.popAllAndPush('app.productionPlanning')

  installPlanReceipt(screen, services)
  const members: Omit<PlanDetailsScreen, keyof PlanReceiptKit> = {
    pp: stored ? { ...reopenedPlan(stored), ...(!isUnchanged && { bomList: chosen }) } : initPpObj(chosen),
    planTime: new Date(stored?.ppTimeStamp ?? Date.now()),
    isApproved: Boolean(stored && isApproved(stored)),
    bomList,
    allIngredientsitem: [],
    selectUnitOption: item => unitOptions(services, item.unitsInfo),
    selectUnitIngOption: row => [{ id: row.unitId, name: row.unit }],

    costRows: () => cost().catch(screen.handleError),
    reCalculateAllPrice(row) {
      // An empty field stays empty: it does not mean 0.
      if (Number(row.orderQuantity) < 0) row.orderQuantity = 0
      return screen.costRows()
    },
    deleteIngredient(index) {
      if (!screen.isApproved) screen.allIngredientsitem.splice(index, 1)
      screen.bomIndex = undefined
      return screen.costRows()
    },
    resetToPreviousState: () => makeRows(chosen, getIngredientsList),

    missing() {
      if (!bomList.length) return 'Go back and choose what to make.'
      if (!screen.planTime) return 'Enter the PP Date.'
      if (screen.allIngredientsitem.some(lacksQuantity)) return 'Enter every quantity.'
    },
    submitProPlaning: () =>
      screen.runAlone(async () => {
        await completePlan()
        await send('create', itemsServerApis.updateProductionPlan)
        recipeDataSvc.setSubmitProdPlanFinalResp(true)
        showList()
      }),
    approveProdPlan: () =>
      screen.runAlone(async () => {
        await completePlan()
        if (await isShortageAccepted()) await send('approved', itemsServerApis.approveProductionPlan).then(showList)
      }),
    revertApprovedProdPlan: () =>
      screen.runAlone(async () => {
        await afterTheLast(() => send('create', itemsServerApis.approveProductionPlan))
        showList()
      }),
    printPpReceipt: () =>
      afterTheLast(() => screen.printProductionPlanning(stored ?? screen.pp, screen.allIngredientsitem))
  }
  Object.assign(screen, members)

  const firstRows = isUnchanged
    ? makeRows(stored.ingredientList, getCollectionItemBasicInfoFromIngredientsList)
    : screen.resetToPreviousState()
  void firstRows.then(typed.note)
  const isNewChoice = chosen.length > 0 && !isUnchanged
  // Back leads to the choice, which is kept.
  screen.keepUnsaved(isByBack => !screen.isApproved && (typed.isChanged() || (isNewChoice && !isByBack)))
}
