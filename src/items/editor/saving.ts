/** Submit of the new-item form and of the edit view. Both send a copy: a refusal leaves the form as it was typed. */
import type { Services } from '../../core/services'
import { isNameTaken, type ItemReply } from '../../catalogue/itemsServerApis'
import { withSentImeis } from '../../common/screenKit/uniqueNumbers'
import { arrivalOf, writeOnce } from '../../common/writeOnce'
import { withDifference } from '../../common/withDifference'
import type { DetailsHost } from './details'
import { presentItem } from './readShownItem'
import { hasBatchPrices, sidesOf, type FirstStock, type ItemForm, type ShownItem, type UnitEntries } from './records'
import { carryToOtherUnit } from './unitArithmetic'

type Sold = Pick<ItemForm, 'ItemType' | 'bOTG' | 'defaultSellingUnitId'>
type StockEntry = FirstStock & { unitsInfo?: UnitEntries }

export interface SavingKit {
  addItem(form: ItemForm): Promise<void>
  /** Also saves the item's pictures, and takes the selling unit of a simple item for its base unit. */
  updateItem(item: ShownItem): Promise<void>
  /** What an update sends: the item as it is now, with what was changed here since its details opened. */
  preparedUpdate(item: ShownItem): Promise<ShownItem>
  /** True, after telling so, when another item has this code. */
  validateItemCode(itemCode: string | undefined, itemId?: number): true | undefined
  /** With multiple units the first stock is the quantity typed for the base unit. */
  computeQuantity(entry: StockEntry, item: ItemForm): void
}

export interface SavingHost extends DetailsHost, SavingKit {
  /** The screen takes the store server's answer to a create or an update. */
  addOrUpdateItemSuccs?(reply: ItemReply): unknown
}

export function installSaving(screen: SavingHost, services: Services): void {
  const { COMMONFUNC, itemDataSvc, loggerSvc, utilsSvc } = services

  function firstStockOf(item: ItemForm): StockEntry[] {
    const { batchId, quantity, uniqueDetails, expiry } = item.initialStock ?? {}
    const entries: StockEntry[] = item.hasVariants
      ? utilsSvc.clone(screen.formateAttributeinitBatches(screen.attributeOptionsArray))
      : [{ batchId, quantity, uniqueDetails, expiry: expiry || null, unitsInfo: item.unitsInfo }]
    for (const entry of entries) {
      if (item.multipleUnits) screen.computeQuantity(entry, item)
      entry.quantity ||= 0
      entry.uniqueDetails = entry.uniqueDetails?.map(withSentImeis)
    }
    return entries
  }

  function preparedCreate(form: ItemForm) {
    const item = utilsSvc.clone(form)
    if (item.bOTG) item.sellingPrice = 0
    if (!item.multipleUnits) item.baseUnitId = item.defaultSellingUnitId
    if (!item.imei) item.imeiCount = 0
    if (item.hasVariants) item.unitsInfo = unitsOfVariants(screen.attributeOptionsArray)
    screen.addMultipleunitsProfileInfo(item)
    const chosen = {
      purchaseSlab: item.salesSlab,
      purchaseTaxes: COMMONFUNC.formatTaxinput(screen.purchaseTaxes),
      salesTaxes: COMMONFUNC.formatTaxinput(screen.salesTaxes),
      attributes: COMMONFUNC.formatTaxinput(screen.addedAttributes)
    }
    return { ...item, ...chosen, initialStock: firstStockOf(item), images: [] }
  }

  /** No two items share name and barcode, so after a lost answer the list tells whether this one is stored. */
  function createOnce(item: ItemForm | ReturnType<typeof preparedCreate>): Promise<ItemReply> {
    const lastKnown = itemDataSvc.fullItemsCollection.length
    const isSame = ({ name, item_number }: ItemForm) => name === item.name && (item_number ?? '') === item.item_number
    const created = () => itemDataSvc.fullItemsCollection.slice(lastKnown).find(isSame)
    return writeOnce(services, {
      what: 'The item',
      send: () => itemDataSvc.createItem(item),
      check: async () => ({ item_id: (await arrivalOf(created)).id })
    })
  }

  /** Runs in the background, while the form goes on. The handler shows its failures itself. */
  function savePictures(item_id: number | undefined, images: ItemForm['images'] = []): void {
    if (item_id === undefined) return
    const item = { _id: `item_${item_id}`, item_id, images: utilsSvc.clone(images) }
    services.itemsCommonDataSvc.itemImageUploadHandler(item).catch(error => loggerSvc.error(error))
  }

  /** Another device may have changed the item since its details opened here. */
  async function withOtherChanges(edited: ShownItem): Promise<ShownItem> {
    const present = await presentItem(services, edited._id ?? '')
    carryToOtherUnit(edited, screen.itemAsOpened)
    return withDifference<ShownItem>({ ...edited, ...present }, screen.itemAsOpened, edited)
  }

  /** Tills tell nobody that a price was forgotten. */
  function isFree(item: Sold, stocked: readonly Pick<StockEntry, 'unitsInfo'>[]): boolean {
    const isPriced = ({ unitsInfo }: Pick<StockEntry, 'unitsInfo'>) =>
      Object.values(unitsInfo?.[item.defaultSellingUnitId ?? '']?.pProfilesData ?? {}).some(price => price.sellingPrice)
    return sidesOf(item, services.appState.appType).isSold && !item.bOTG && !stocked.every(isPriced)
  }
  const isShownFree = (item: ShownItem) => isFree(item, hasBatchPrices(item) ? (item.batches ?? []) : [item])

  const giveAway = ({ name = '' }: Pick<ItemForm, 'name'>) =>
    screen.confirmStep(
      `"${name}" has no selling price: it would be sold for nothing. Store it all the same?`,
      'Warning'
    )

  const members: SavingKit = {
    async addItem(form) {
      if (!form.defaultPurchaseUnitId || !form.defaultSellingUnitId)
        return screen.showErrorPopUp(
          'Item creation failed, please try after some time\nPlease choose the units in which the item is bought and sold.'
        )
      await screen.runAlone(async () => {
        if (screen.validateItemCode(form.uniqueItemCode)) return
        const item = preparedCreate(form)
        if (isFree(item, item.initialStock) && !(await giveAway(item))) return
        const reply = await createOnce(item)
        if (!isNameTaken(reply)) savePictures(reply.item_id, form.images)
        await screen.addOrUpdateItemSuccs?.(reply)
      })
    },
    updateItem: item =>
      screen.runAlone(async () => {
        if (screen.validateItemCode(item.uniqueItemCode, item.item_id)) return
        const baseUnitId = item.multipleUnits ? item.baseUnitId : item.defaultSellingUnitId
        const update = await screen.preparedUpdate({ ...item, baseUnitId })
        if (isShownFree(update) && !isShownFree(screen.itemAsOpened) && !(await giveAway(item))) return
        const reply = itemDataSvc.updateItem(update)
        savePictures(item.item_id, item.images)
        await screen.addOrUpdateItemSuccs?.(await reply)
      }),
    async preparedUpdate(shown) {
      const item = await withOtherChanges(utilsSvc.clone(screen.withChosenTaxes(shown)))
      const base = item.unitsInfo?.[item.baseUnitId ?? '']
      // An item bought and sold in the same unit has one entry, whatever factor was typed.
      if (base) base.factor = 1
      return Object.assign(item, item.hasBatchNumber ? {} : ofFirstBatch(item), {
        isUpdate: screen.editingExistingItem,
        purchaseSlab: item.salesSlab,
        reorderLevel: item.reorderLevel ?? 0,
        purchaseUnitId: COMMONFUNC.getIdFromObj(item.purchaseUnitId),
        sellingUnitId: COMMONFUNC.getIdFromObj(item.sellingUnitId)
      })
    },
    validateItemCode(itemCode, itemId) {
      if (!itemCode || !itemDataSvc.validateUniqueItemCode(itemCode, itemId)) return undefined
      screen.showErrorPopUp('Item code is already used')
      return true
    },
    computeQuantity: (entry, { baseUnitId = '' }) => void (entry.quantity = entry.unitsInfo?.[baseUnitId]?.quantity)
  }
  Object.assign(screen, members)
}

/** Of the rows that are there now: a deleted one must leave no unit behind. */
export const unitsOfVariants = (rows: readonly { unitsInfo: UnitEntries }[]): UnitEntries =>
  Object.fromEntries(rows.flatMap(({ unitsInfo }) => Object.entries(unitsInfo)))

function ofFirstBatch({ batches: [batch] = [], hasExpiryDate }: ShownItem) {
  if (!batch) return {}
  const { stockKey, discountId, expiry } = batch
  return { batch, stockKey, discountId: discountId || 0, ...(hasExpiryDate && { expiry }) }
}
