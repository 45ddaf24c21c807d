/** The receipt view of a plan, over the list or the details. The desktop shell prints it too. */
import type { Services } from '../../core/services'
import type { SentPlan } from '../../catalogue/productionDocuments'
import type { ModalView } from '../../common/overlays/modalViews'
import type { CommonUtils, CommonValidationKit } from '../../common/screenKit'
import type { PlanLine, PrintedPlan } from '../../printing/printRecords'
import { unitName } from '../units'

export interface PlanReceiptKit extends CommonValidationKit {
  ppReceiptData?: PrintedPlan
  receiptModal?: ModalView
  /** With the plan's stored ingredients, unless others are given. */
  printProductionPlanning(plan: SentPlan, ingredients?: readonly (PlanLine & { unitId: number })[]): Promise<void>
  closeReceiptModal(): void
}

const TEMPLATE = 'ProductionPlanning/templates/modal/iReceiptProductionPlanningModal'

export function installPlanReceipt(screen: PlanReceiptKit, services: Services): void {
  const { loadExistingBomData } = services.recipeDataSvc
  // Empty until the next call fills it; createModalInstance is taken from it when a receipt is
  // shown.
  const commonUtils = {} as CommonUtils
  services.commonControllerValidationSvc.loadScopeWithCommonValidationApis(screen, commonUtils)

  // Does nothing as long as no receipt has been opened.
  screen.closeReceiptModal = () => screen.receiptModal?.remove()
  screen.printProductionPlanning = (plan, ingredients) =>
    screen.runAlone(async () => {
      const prepared = await loadExistingBomData(plan.bomList)
      // Given ingredients are used even if the list is empty, so the details can print rows that
      // aren't stored yet. A plan without stored ingredients gives an empty list.
      const used = ingredients ?? (await loadExistingBomData(plan.ingredientList ?? []))
      // One record serves the window and the printer, so both get the same figures. The names of
      // the units are added here because the entries carry only their ids.
      const record: PrintedPlan = services.utilsSvc.clone({
        bomListReceiptData: prepared.map(item => ({ ...item, bomUnitName: unitName(services, item.unitId) })),
        ingListReceiptData: used.map(item => ({ ...item, ingUnitName: unitName(services, item.unitId) })),
        ppModalData: plan
      })
      // Set before the window is created with this screen, so the data is there when it opens.
      screen.ppReceiptData = record
      screen.receiptModal = await commonUtils.createModalInstance(TEMPLATE, '', screen, screen.receiptModal)
      // Reached only once the window has been created; if that fails, nothing is printed.
      services.printHelperSvc.printPPlaning(record)
    })
}
