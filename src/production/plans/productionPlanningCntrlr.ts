/** The list of production plans, where planning begins and ends. */
import type { Services } from '../../core/services'
import { arrivalOf, writeOnce } from '../../common/writeOnce'
import type { Plan } from '../recipeDataSvc'
import { installPlanReceipt, type PlanReceiptKit } from './planReceipt'

type StatusFilter = 'All' | 'approved' | 'not approve'

export interface PlanListScreen extends PlanReceiptKit {
  searchBom: { searchStr: string }
  foundPlans(): Plan[]
  clearSearchField(): void
  /** The choices of the filter by status are on show. */
  isFilterShown: boolean
  /** @unused */
  searchFilterResultFun(): void
  /** @unused */
  filterPpBy(choice: StatusFilter): void

  goToCreateProductionPlanning(): void
  updateExistingProdPlanning(plan: Plan): Promise<void>
  showiReceiptModal(plan: Plan): Promise<void>
  /** @unused The cards call the member above. */
  showReceiptModal(plan: Plan): Promise<void>

  isDelete: boolean
  /** Turns the delete mode on or off. */
  deletePp(): void
  confirmDeletePp(plan: Plan): void
  deleteTheProductionPlan(plan: Plan): Promise<void>
}

/**
 * The filter works through the text search: unapproved plans carry the status "create", so that is
 * the word looked for.
 */
const SEARCH_OF: Record<StatusFilter, string> = { All: '', approved: 'approved', 'not approve': 'create' }
const HIDE_FILTER_MS = 100

export function productionPlanningCntrlr(screen: PlanListScreen, services: Services): void {
  const { COMMONFUNC, GOBACK, itemsServerApis, navHandler, recipeDataSvc, utilsSvc } = services
  installPlanReceipt(screen, services)
  GOBACK.backButtonHandle()
  // Both hand-overs are emptied on each visit. Otherwise a new plan would begin with the choice of
  // the last one, or reopen the plan last looked at.
  COMMONFUNC.setSelectedBomListForPP(null)
  recipeDataSvc.setExistingPpData(null)

  async function open(plan: Plan): Promise<void> {
    recipeDataSvc.setExistingPpData(utilsSvc.clone(plan))
    // The choice screen loads the plan's items itself, so nothing more has to be handed over.
    if (plan.status !== 'approved') return navHandler.push('app.createProdPlan')
    // The details take their items from this hand-over while they are being set up, so it has to
    // be filled before the push.
    COMMONFUNC.setSelectedBomListForPP(await recipeDataSvc.loadExistingBomData(plan.bomList))
    navHandler.push('app.productionPlanningDetails')
  }

  const members: Omit<PlanListScreen, keyof PlanReceiptKit> = {
    searchBom: { searchStr: '' },
    foundPlans() {
      const text = screen.searchBom.searchStr.trim().toLowerCase()
      // The revision and the place in the list are taken out first, or a search for "2" would find
      // plans by numbers the user doesn't look for. An empty text matches any plan with a string
      // or number in it.
      return recipeDataSvc.getAllPPs().filter(({ _rev, $index: _place, ...plan }) => contains(plan, text))
    },
    clearSearchField: () => void (screen.searchBom = { searchStr: '' }),
    isFilterShown: false,
    searchFilterResultFun() {
      if (screen.isFilterShown) setTimeout(() => (screen.isFilterShown = false), HIDE_FILTER_MS)
      else screen.isFilterShown = true
    },
    filterPpBy(choice) {
      screen.searchBom.searchStr = SEARCH_OF[choice]
      screen.isFilterShown = false
    },

    goToCreateProductionPlanning: () => navHandler.push('app.createProdPlan'),
    // In delete mode a click on a card doesn't open the plan.
    updateExistingProdPlanning: plan => screen.runAlone(() => screen.isDelete || open(plan)),
    showiReceiptModal: plan => screen.printProductionPlanning(plan),
    showReceiptModal: plan => screen.showiReceiptModal(plan),

    isDelete: false,
    deletePp: () => void (screen.isDelete = !screen.isDelete),
    confirmDeletePp(plan) {
      // For an approved plan the popup only explains; its callback is empty and nothing is
      // deleted.
      if (plan.status === 'approved') screen.confirmPopup('You cant delete approved Prod Plan', 'Alert! ', () => {})
      else screen.confirmPopup('Are you sure want to delete', 'Alert! ', () => screen.deleteTheProductionPlan(plan))
    },
    deleteTheProductionPlan: plan =>
      screen.runAlone(async () => {
        // The check takes the deletion as arrived once no plan in the list has this id, which an
        // emptied list fulfils too.
        await writeOnce(services, {
          what: 'The deletion',
          send: () => itemsServerApis.deleteProductionPlan(plan),
          check: () => arrivalOf(() => recipeDataSvc.getAllPPs().every(({ _id }) => _id !== plan._id))
        })
        // Shown only after the write has succeeded, since a failure leaves the function above.
        screen.showFlashMessage('Production Planing Deleted Successfully!', true)
      })
  }
  Object.assign(screen, members)

  // The details set this mark after a submission, just before they lead here. It is cleared below,
  // so the message appears once and not at the next visit.
  if (recipeDataSvc.getSubmitProdPlanFinalResp())
    screen.showFlashMessage('Production Planning save successfully!', true)
  recipeDataSvc.setSubmitProdPlanFinalResp(false)
}

/**
 * Looks through nested objects and lists too: a plan with the name "Soup" and a quantity of 12 is
 * found by "soup" and by "12". The text has to be in lower case already, as foundPlans makes it.
 * Null, true and false don't match, not even an empty text.
 */
function contains(value: unknown, text: string): boolean {
  if (typeof value === 'object' && value) return Object.values(value).some(part => contains(part, text))
  const isShown = typeof value === 'string' || typeof value === 'number'
  return isShown && String(value).toLowerCase().includes(text)
}
