/**
 * The item editor, as a kit for the items screen and the purchase screens. Each of its jobs is a
 * file of `editor/`; a template asks only for the host type of the job that it shows.
 */
import type { Services } from '../core/services'
import type { CategoryRegistry } from '../catalogue/categoryRegistry'
import type { CommonUtils } from '../common/screenKit'
import { installBatchUnits } from './editor/batchUnits'
import { installDetails } from './editor/details'
import { installEditorBase } from './editor/editorBase'
import { installFormSwitches, type FormSwitchesKit } from './editor/formSwitches'
import { installSaving, type SavingHost } from './editor/saving'
import { installSerialEntry } from './editor/serialEntry'
import { installStockChanges, type ItemScope, type StockChangesKit } from './editor/stockChanges'
import { installStoredUnits } from './editor/storedUnits'
import { installTaxes } from './editor/taxes'
import { installUnitRows } from './editor/unitRows'
import { installVariants } from './editor/variants'
import { installLabelList, type LabelListHost } from './labels/labelList'
import { installLabelPrinting, type LabelPrintingKit } from './labels/labelPrinting'
import { itemImages, type ItemImages } from './pictures/itemImages'

export interface ItemEditorKit extends SavingHost, FormSwitchesKit, StockChangesKit, LabelListHost, LabelPrintingKit {}

/** Which items the items screen lists. */
export interface ItemViews {
  showItems: boolean
  showallItems: boolean
  onSearch?(): void
}

export interface ItemsCommonDataSvc
  extends Pick<CategoryRegistry, 'allCategories' | 'getCategoryJson' | 'getItemsCount'>, ItemImages {
  /** Installs the screen kit too. */
  loadScopeWithItemsCommonFunctions(screen: Partial<ItemEditorKit>, itemScope?: ItemScope): void
  /** A search leaves the category tiles, but not the open category. */
  functionsSpecific2Item(screen: ItemViews): void
  /** Lists the labels of a stored purchase, on the screen that installed the kit last. */
  bulkItemPrintForReceiving(receivingId: number | string): Promise<void>
}

export function itemsCommonDataSvc(services: Services): ItemsCommonDataSvc {
  const { allCategories, getCategoryJson, getItemsCount } = services.categoryRegistry
  let lastScreen: ItemEditorKit | undefined

  return {
    allCategories,
    getCategoryJson,
    getItemsCount,
    ...itemImages(services),
    loadScopeWithItemsCommonFunctions(partial, itemScope = {}) {
      const screen = (lastScreen = partial as ItemEditorKit)
      const commonUtils = {} as CommonUtils
      services.commonControllerValidationSvc.loadScopeWithCommonValidationApis(screen, commonUtils)
      installEditorBase(screen, services)
      installTaxes(screen, commonUtils, services)
      installUnitRows(screen, services)
      installStoredUnits(screen, services)
      installVariants(screen, commonUtils, services)
      installFormSwitches(screen, services)
      installSerialEntry(screen, commonUtils, services)
      installBatchUnits(screen, commonUtils, services)
      installDetails(screen, commonUtils, services)
      installStockChanges(screen, itemScope, commonUtils, services)
      installSaving(screen, services)
      installLabelList(screen, services)
      installLabelPrinting(screen, commonUtils, services)
    },
    functionsSpecific2Item(screen) {
      screen.onSearch = () => {
        if (!screen.showItems) screen.showItems = screen.showallItems = true
      }
    },
    bulkItemPrintForReceiving: async receivingId => lastScreen?.openLabelsOfPurchase(receivingId)
  }
}
