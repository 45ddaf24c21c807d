/** The serial and IMEI numbers of purchased units: entering them, taking some out, looking at them. */
import type { StockedBatch } from '../../catalogue/itemRecords'
import type { UniqueDetails } from '../../common/screenKit'
import type { Services } from '../../core/services'
import { mayBeNewStock, unitOf, type TypedUnit } from '../../items/editor/serialEntry'
import type { PurchaseLine } from '../serverPurchase'
import type { ItemToBuy } from './addItem'
import { shownPurchase, type PurchaseKit, type PurchaseViews } from './purchaseKit'

interface LineWithUnits {
  name?: string
  uniqueDetails?: readonly UniqueDetails[]
}

export interface UniqueNumbersKit {
  /** Whose units are entered or taken out. */
  item2Purchase?: ItemToBuy | PurchaseLine
  /** The units are further ones of a line. */
  isEditing: boolean
  /** The window serves the minus of a line. */
  removeItem: boolean
  /** The window only shows `uniqueItemDetails`. */
  viewDetails: boolean
  itemBatches: StockedBatch[]
  /** Accepted since the window opened. */
  newAdded2PurchaseIMEInumbers4Batch: UniqueDetails[]
  /** Those on the line, but for the ones picked for removal. */
  uniqueDetails2Display: UniqueDetails[]
  uniqueDetailsOfRemovedItems: UniqueDetails[]
  uniqueCartItem?: LineWithUnits
  uniqueItemDetails: UniqueDetails[]
  /** With it a host lets units be taken off the line that is looked at. */
  removeUniqueDetail?(unit: UniqueDetails, index: number): unknown

  openUniqueDetailsModal(goods: ItemToBuy | PurchaseLine, isEditing: boolean): Promise<void>
  openUnitRemoval(line: PurchaseLine): void
  showUniqueCartItemDetals(line: LineWithUnits): void
  /** Accepts the typed unit when neither the store server nor this device knows its numbers. */
  updatePurchaseIMEI(typed: TypedUnit): Promise<void>
  purchaseUniqueItemsAfterValidation(typed: TypedUnit): void
  removeNewlyAddedIMEI(index: number): void
  removeAddedIMEIToPurchase(unit: UniqueDetails, index: number): void
  /** Sends what was entered or picked. After a refusal the window stays, with its list. */
  finishedUIDDetails(): Promise<void>
  /**
   * @unused The same after a check of all units at once; those of a variant go to its form instead. The button of the
   * window calls the member above.
   */
  finishPurchaseUniqueNumbers(): unknown
  confirmClosePurchaseUniqueDetails(): void
  closeUniqueDetailsModal(): void
}

const cleanWindow = () => ({
  isEditing: false,
  removeItem: false,
  viewDetails: false,
  itemBatches: [],
  newAdded2PurchaseIMEInumbers4Batch: [],
  uniqueDetails2Display: [],
  uniqueDetailsOfRemovedItems: [],
  uniqueItemDetails: []
})

export function installUniqueNumbers(screen: PurchaseKit, services: Services, views: PurchaseViews): void {
  const { commonControllerValidationSvc, itemDataSvc } = services
  const accepted = () => screen.newAdded2PurchaseIMEInumbers4Batch

  function open(opening: Partial<UniqueNumbersKit>): void {
    Object.assign(screen, cleanWindow(), opening)
    screen.addIMEINumber(opening.item2Purchase?.imeiCount)
    views.open('uniqueNumbers')
  }

  async function send(goods: ItemToBuy | PurchaseLine): Promise<boolean> {
    const uniqueDetails = [...(screen.removeItem ? screen.uniqueDetailsOfRemovedItems : accepted())]
    if (!uniqueDetails.length) return true
    if (!screen.removeItem && !(await mayBeNewStock(screen, services, uniqueDetails))) return false
    if (!('line' in goods)) return screen.addItem2Cart(goods, uniqueDetails)
    if (screen.removeItem) return screen.removeitemsFromCart({ ...goods, uniqueDetails })
    const hasBatch = goods.hasBatchNumber && goods.batchId
    return hasBatch ? screen.addSameBatchItem2Cart(goods, uniqueDetails) : screen.addItem2Cart(goods, uniqueDetails)
  }

  function handToVariantForm(): void {
    Object.assign(screen.newVal, { uniqueDetails: [...accepted()], quantity: accepted().length })
    screen.closeUniqueDetailsModal()
  }

  const members: UniqueNumbersKit = {
    ...cleanWindow(),

    async openUniqueDetailsModal(item2Purchase, isEditing) {
      const stock = await itemDataSvc.getBatchesByItemId(item2Purchase.item_id)
      if (!stock) return screen.showErrorPopUp('The stock of this item can’t be read on this device yet.')
      const onLine = ('line' in item2Purchase && item2Purchase.uniqueDetails) || []
      open({ item2Purchase, isEditing, itemBatches: stock.batches, uniqueDetails2Display: [...onLine] })
    },
    openUnitRemoval: line =>
      open({ item2Purchase: line, removeItem: true, uniqueDetails2Display: [...(line.uniqueDetails ?? [])] }),
    showUniqueCartItemDetals: line =>
      open({ viewDetails: true, uniqueCartItem: line, uniqueItemDetails: [...(line.uniqueDetails ?? [])] }),

    updatePurchaseIMEI: typed =>
      screen.runAlone(async () => {
        screen.checkIfDuplicateIMEI(unitOf(typed).imeiNumbers)
        if (screen.hasDuplicate) return
        await screen.validateUniqueDetails(typed, typed.imeiNumbers.length, screen.purchaseUniqueItemsAfterValidation)
      }),
    purchaseUniqueItemsAfterValidation(typed) {
      const unit = unitOf(typed)
      const known = [...screen.itemBatches, ...shownPurchase(screen).cart].map(({ uniqueDetails }) => uniqueDetails)
      const { itemExists, message } = commonControllerValidationSvc.checkIfDuplicateItemEntry(
        unit,
        accepted(),
        ...known
      )
      if (itemExists) return screen.showErrorPopUp(message)
      accepted().push(unit)
      screen.clearUnit(typed)
    },
    removeNewlyAddedIMEI: index => void accepted().splice(index, 1),
    removeAddedIMEIToPurchase(unit, index) {
      screen.uniqueDetailsOfRemovedItems.push(unit)
      screen.uniqueDetails2Display.splice(index, 1)
    },

    finishedUIDDetails: () =>
      screen.runAlone(async () => {
        if (!screen.item2Purchase || (await send(screen.item2Purchase))) screen.closeUniqueDetailsModal()
      }),
    finishPurchaseUniqueNumbers() {
      if (screen.removeItem || !accepted().length) return screen.finishedUIDDetails()
      if (screen.checkIfDuplicateUID(accepted(), shownPurchase(screen).cart)) return
      screen.validateUniqueNumberEntries(accepted(), false, () => {
        if (screen.item2Purchase?.hasVariants) handToVariantForm()
        else if (!screen.checkIfDuplicateUID(accepted(), screen.itemBatches)) void screen.finishedUIDDetails()
      })
    },
    confirmClosePurchaseUniqueDetails() {
      if (!accepted().length) return screen.closeUniqueDetailsModal()
      screen.confirmPopup('This will clear all the data entered!!', 'Warning', () => screen.closeUniqueDetailsModal())
    },
    closeUniqueDetailsModal: () => views.close('uniqueNumbers')
  }
  Object.assign(screen, members)
}
