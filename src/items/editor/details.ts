/** The window with the details of a stored item: opening it, its views, closing it. */
import { roundFinely } from '../../common/numbers/rounding'
import type { Services } from '../../core/services'
import type { ModalView } from '../../common/overlays/modalViews'
import type { CommonUtils } from '../../common/screenKit'
import type { BatchUnitsHost } from './batchUnits'
import { readShownItem } from './readShownItem'
import type { ShownItem } from './records'
import type { TaxesKit } from './taxes'
import { noPendingPrices } from './unitRows'

export interface DetailsKit {
  itemDetailsModal?: ModalView
  /** The item as it was when its details opened, with its taxes: only what differs is saved. */
  itemAsOpened: ShownItem
  /** The taxes are chosen beside the item. */
  withChosenTaxes(item: ShownItem): ShownItem
  /** The whole stock in the unit chosen beside it. */
  itemStock: { value: number }
  /** One batch stands in the place of the details. */
  batchMode: boolean
  viewBatchByIndex: number | ''
  isBatchEdit?: boolean

  showItemDetails(item: { _id: string }): Promise<void>
  createItemDetailsModalInstance(): Promise<void>
  closeItemDetails(): void
  showItemeditScreen(): void
  showItemUpdateScreen(): void
  showInvdetailsScren(): void
  viewBatch(position: number): void
  editBatch(position: number): void
  includeBatch(): void
  updateStockDisplay(item: ShownItem, unitId: number | string): void
}

export type DetailsHost = BatchUnitsHost & TaxesKit & DetailsKit

export function installDetails(screen: DetailsHost, commonUtils: CommonUtils, services: Services): void {
  const { COMMONFUNC, commonControllerValidationSvc, itemDataSvc, screenRouter, utilsSvc } = services
  const visit = screenRouter.visit.value
  const taxesOf = (ids: readonly number[] = []) => itemDataSvc.getTaxesById(ids).filter(tax => tax !== undefined)
  let lastOpening = 0

  function showView(view?: keyof DetailsHost['viewItem']): void {
    screen.viewItem = { edit: view === 'edit', inventory: view === 'inventory', invDetails: view === 'invDetails' }
    screen.itemDetails = view !== 'inventory'
    screen.itemStock.value = screen.myItem.quantity ?? 0
  }

  function showBatch(position: number, isBatchEdit: boolean): void {
    Object.assign(screen, { viewBatchByIndex: position, isBatchEdit })
    if (screen.myItem.multipleUnits) screen.toggleCartVariable = String(screen.myItem.baseUnitId)
    screen.includeBatch()
  }

  function take({ item, inventory }: Awaited<ReturnType<typeof readShownItem>>): void {
    for (const unit of Object.values(item.unitsInfo ?? {})) unit.purchasePrice = roundFinely(unit.purchasePrice || 0)
    screen.purchaseTaxes = taxesOf(item.purchaseTaxes)
    screen.salesTaxes = taxesOf(item.salesTaxes)
    screen.myItem = Object.assign(item, {
      images: item.images ?? [],
      newquantity: '',
      trans_comment: '',
      batchInfo: { item_id: item.item_id, batchId: '', newQuantity: 0, comment: '' },
      showLoyalty: false,
      bAvailableForPurchaseOrder: item.bAvailableForPurchaseOrder !== false
    })
    screen.thisItemInventoryData = inventory
    screen.previousUnit = item.baseUnitId ?? ''
    screen.pProfilesData = noPendingPrices()
    Object.assign(screen, { editingExistingItem: true, batchMode: false, viewBatchByIndex: '', tempUnit: {} })
    Object.assign(screen, { toggleCartVariable: 'multipleUnits', toggleSubCart: -1 })
    screen.clearUnitChanges()
    screen.itemAsOpened = utilsSvc.clone(screen.withChosenTaxes(screen.myItem))
    showView()
  }

  const members: DetailsKit = {
    itemAsOpened: {},
    withChosenTaxes: item => ({
      ...item,
      purchaseTaxes: COMMONFUNC.formatTaxinput(screen.purchaseTaxes),
      salesTaxes: COMMONFUNC.formatTaxinput(screen.salesTaxes)
    }),
    itemStock: { value: 0 },
    batchMode: false,
    viewBatchByIndex: '',

    async showItemDetails(shortItem) {
      const opening = ++lastOpening
      const read = await readShownItem(services, shortItem).catch(screen.handleError)
      if (!read || opening !== lastOpening || screenRouter.visit.value !== visit) return
      screen.itemDetailsModal?.remove()
      take(read)
      await screen.createItemDetailsModalInstance()
      if (!read.item.category?.name) screen.showAlertPopup('', 'Error:\ncategory not found')
    },
    async createItemDetailsModalInstance() {
      const present = screen.itemDetailsModal
      screen.itemDetailsModal = await commonUtils.createModalInstance('Items/itemDetails', '', screen, present)
    },
    closeItemDetails() {
      screen.itemDetailsModal?.remove()
      screen.clearUnitChanges()
      showView()
      Object.assign(screen, { myItem: {}, itemDetails: false, batchMode: false })
    },
    showItemeditScreen() {
      screen.defaultPProfileId = itemDataSvc.getDefaultPProfileId()
      showView('edit')
    },
    showItemUpdateScreen: () => showView('inventory'),
    showInvdetailsScren: () => showView('invDetails'),
    viewBatch: position => showBatch(position, false),
    editBatch: position => showBatch(position, true),
    includeBatch: () => void (screen.batchMode = !screen.batchMode),
    updateStockDisplay({ quantity, baseUnitId = '', unitsInfo }, unitId) {
      if (quantity === undefined || !unitsInfo) return
      screen.itemStock.value = quantity / commonControllerValidationSvc.getFactor(unitId, baseUnitId, unitsInfo)
    }
  }
  Object.assign(screen, members)
}
