/** The screen's side of the item forms: opening a new one, what follows a save, and deleting. */
import type { Services } from '../../core/services'
import { isNameTaken, type ItemReply } from '../../catalogue/itemsServerApis'
import type { StockForm } from '../../catalogue/itemDataSvc/itemRequests'
import type { ModalView } from '../../common/overlays/modalViews'
import type { CommonUtils } from '../../common/screenKit'
import { arrivalOf, writeOnce } from '../../common/writeOnce'
import { unitRow, type ItemForm, type ShownItem } from '../editor/records'
import { STOCK_MESSAGE_MS, type ItemScope } from '../editor/stockChanges'
import { noPendingPrices } from '../editor/unitRows'
import type { ItemEditorKit } from '../itemsCommonDataSvc'
import type { UnsavedEditsKit } from './unsavedEdits'

export interface ItemFormsKit {
  newItemModal?: ModalView
  /** What the store server said to the last delete or import. */
  CustDelMsg: string
  addNewItem(category?: { id?: number }): Promise<void>
  /**
   * Also tells a screen that waits for the new item that none will come.
   */
  closeNewItem(): void
  /** Replaces the kit's member of this name. Unlike that one it changes neither the pictures nor the base unit. */
  updateItem(item: ShownItem): Promise<void>
  addOrUpdateItemSuccs(reply: ItemReply): Promise<void>
  /** Deletes the item, after asking. */
  showconfirm(itemId: number): Promise<void>
  saveInventory(record: StockForm & { expiry?: unknown }): Promise<void>
}

const SAVED_MESSAGE_MS = 3000

export function installItemForms(
  screen: ItemEditorKit & ItemFormsKit & UnsavedEditsKit,
  itemScope: ItemScope,
  commonUtils: CommonUtils,
  services: Services
): void {
  const { appState, itemDataSvc, itemsServerApis, pickers } = services
  /** Another screen waits for the new item. */
  const pick = pickers.current('app.items')

  function dropNewItem(): void {
    screen.newItemModal?.remove()
    // Both fields get the same empty object, just as they share one form while an item is being
    // entered.
    screen.ItemStruct = screen.itemsCommonStruct = {}
  }

  // Does not cancel the pick: after a save the item is still to be handed to the waiting screen.
  itemScope.closeModals = () => {
    dropNewItem()
    screen.closeItemDetails()
  }

  const members: ItemFormsKit = {
    CustDelMsg: '',
    async addNewItem(category) {
      // The form is filled in by the user, so it starts from a copy; otherwise the entries would
      // end up in the shared template.
      const elements = services.utilsSvc.clone(await itemDataSvc.getItemElementJson())
      // Checked after the wait, so that a form which was opened in the meantime is not replaced by
      // an empty one.
      if (screen.newItemModal?.isShown) return
      // Without a default unit the empty text is used for the base, purchase and selling units
      // alike.
      const unitId = itemDataSvc.getDefaultUnit()?.id ?? ''
      const isInclusive = Boolean(appState.mergedConfigurationsData?.tax?.itemPricesIncludesTax)
      // The order matters: the template may replace the initial stock above it, while the fields
      // below it replace those of the template.
      const form: ItemForm = {
        initialStock: { uniqueDetails: [] },
        ...elements?.ItemStructur,
        ItemType: appState.appType === 'restaurant' ? 'Prepared' : '',
        item_number: pick?.typed ?? '',
        categoryId: category?.id ?? '',
        supplier_id: '',
        itemNprice: 0,
        imei: false,
        bPPTaxInclusive: isInclusive,
        bSPTaxInclusive: isInclusive,
        baseUnitId: unitId,
        defaultPurchaseUnitId: unitId,
        defaultSellingUnitId: unitId
      }
      screen.closeItemDetails()
      screen.clearVariantsData()
      // One object under two names, so an edit made through either is seen through the other.
      screen.ItemStruct = screen.itemsCommonStruct = form
      screen.itemUnits = [unitRow(unitId)]
      screen.previousUnit = unitId
      screen.pProfilesData = noPendingPrices()
      Object.assign(screen, { editingExistingItem: false, toggleCartVariable: -1, taxes: elements?.taxStruct ?? [] })
      Object.assign(screen, {
        purchaseTaxes: elements?.purchaseTaxStruct ?? [],
        salesTaxes: elements?.salesTaxStruct ?? []
      })
      // Opened last, when the screen already holds the form, the units and the taxes it shows.
      screen.newItemModal = await commonUtils.createModalInstance('Items/NewItem', '', screen)
    },
    closeNewItem() {
      dropNewItem()
      screen.clearVariantsData()
      pick?.cancel()
    },
    updateItem: item =>
      screen.runAlone(async () => {
        // A code that `validateItemCode` objects to ends the update here, before anything is
        // prepared or sent.
        if (screen.validateItemCode(item.uniqueItemCode, item.item_id)) return
        await screen.addOrUpdateItemSuccs(await itemDataSvc.updateItem(await screen.preparedUpdate(item)))
      }),
    async addOrUpdateItemSuccs(reply) {
      // A taken name normally leaves the form open for correction. If another screen is waiting
      // and the reply names the existing item, the steps below close the form and choose that
      // item.
      if (isNameTaken(reply)) {
        screen.showAlertPopup('Warning!', 'Item name already Exists for same Barcode')
        // Who waits for the new item can go on with that one.
        if (!pick || !reply.item_id) return
      }
      // `JSON.stringify` gives undefined for a missing `success`, hence the empty text. A plain
      // text is shown with its quotation marks.
      const message = JSON.stringify(reply.success) ?? ''
      commonUtils.showFlashMessage(message, SAVED_MESSAGE_MS, 'itemCreateOrUpdateResponseMessage')
      itemScope.closeModals?.()
      // Follows the closing of the forms, so the waiting screen gets its item after this one is
      // tidied up.
      if (reply.item_id) await pick?.choose({ item_id: reply.item_id })
    },
    async showconfirm(item_id) {
      // The question is asked outside `runAlone`, so the screen is not held while the user thinks
      // it over.
      if (!(await screen.confirmLoss('Are you sure you want to delete this item name and details?', 'DELETE'))) return
      await screen.runAlone(async () => {
        const { message } = await writeOnce(services, {
          what: 'The deletion',
          send: () => itemsServerApis.deleteItemsApi({ item_id }),
          // Looks in the catalogue for the effect of the deletion: an item that is still there
          // gives undefined, one that is gone gives an object without a message, which is then
          // flashed as empty text.
          check: () => arrivalOf(() => (itemDataSvc.getItemByItemId(item_id) ? undefined : { message: undefined }))
        })
        commonUtils.showFlashMessage(JSON.stringify(message) ?? '', STOCK_MESSAGE_MS, 'CustDelMsg')
        screen.closeItemDetails()
      })
    },
    saveInventory: record => screen.runAlone(() => itemDataSvc.saveInventory(record))
  }
  Object.assign(screen, members)
}
