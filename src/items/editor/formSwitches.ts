/** What else changes when a switch or the category of the new-item form does. */
import type { Services } from '../../core/services'
import type { SubCategoryDocument } from '../../master-data/masterDocuments'
import { unitRow, type Id, type ItemForm } from './records'
import type { VariantsHost } from './variants'

export interface FormSwitchesKit {
  /** Units entered so far no longer fit: drops them. */
  toggleUniqueDetails(): void
  /** After "Multiple Units" was ticked or cleared: the rows begin with the unit that the stock is counted in. */
  changeMultipleUnits(item: ItemForm): void
  multipleUnits: boolean
  /** @unused Switches multiple units, and asks before their rows are lost. The form calls `changeMultipleUnits`. */
  askBeforeClrMUData(item: ItemForm): void
  /** @unused */
  initWarrantyDetails(item: ItemForm): void
  /** The sub-categories to choose from. */
  tempSetSubCatList: SubCategoryDocument[]
  setSubCatList(categoryId?: Id): void
  /** @unused */
  setSubCatListFrView(categoryId?: Id): void
}

export function installFormSwitches(screen: VariantsHost & FormSwitchesKit, services: Services): void {
  const { appState, itemDataSvc } = services
  const setMultipleUnits = (isOn: boolean) => void (screen.multipleUnits = screen.ItemStruct.multipleUnits = isOn)

  const members: FormSwitchesKit = {
    toggleUniqueDetails() {
      const item = screen.ItemStruct
      item.initialStock = { ...item.initialStock, quantity: 0, uniqueDetails: [] }
      if (!item.hasVariants) return
      Object.assign(screen.newVal, { quantity: 0, uniqueDetails: [] })
      screen.attributeOptionsArray.length = 0
    },
    changeMultipleUnits(item) {
      const base = (item.multipleUnits ? item.defaultSellingUnitId : item.baseUnitId) ?? ''
      const baseRow = screen.itemUnits.find(({ unit }) => unit === base)
      const stock = (item.initialStock ??= {})
      if (screen.itemUnits.some(({ isCounted }) => isCounted)) stock.quantity = baseRow?.quantity
      const typedStock = { quantity: stock.quantity || undefined, isCounted: Boolean(stock.quantity) }
      item.baseUnitId = item.defaultSellingUnitId = item.defaultPurchaseUnitId = screen.previousUnit = base
      screen.itemUnits = [{ ...(baseRow ?? unitRow(base)), refUnitId: base, factor: 1, ...typedStock }]
    },
    multipleUnits: false,
    askBeforeClrMUData(item) {
      if (!screen.multipleUnits) return setMultipleUnits(true)
      function clear(): void {
        item.baseUnitId = screen.ItemStruct.baseUnitId = itemDataSvc.getDefaultUnit()?.id ?? ''
        screen.clearUnitsData(item)
        setMultipleUnits(false)
      }
      screen.confirmPopup('Do you want to clear Multiple Unit data', 'Warning', clear, () => setMultipleUnits(true))
    },
    initWarrantyDetails(item) {
      if (!item.isWarranty) item.warranty = item.warrantyTerms = ''
    },
    tempSetSubCatList: [],
    setSubCatList(categoryId) {
      screen.ItemStruct.subCategories = []
      screen.myItem.subCategories = []
      screen.tempSetSubCatList = categoryId ? itemDataSvc.getSubCatategoryByCategoryId(categoryId) : []
    },
    setSubCatListFrView(categoryId) {
      if (appState.mergedConfigurationsData?.itemSettings?.showAllSubCatFrSubCatSelection)
        screen.tempSetSubCatList = [...itemDataSvc.getAllSubCategoriesItem()]
      else screen.setSubCatList(categoryId)
    }
  }
  Object.assign(screen, members)
}
