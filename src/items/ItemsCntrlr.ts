/** The items screen: finding items, and the home of the item editor. */
import { toRaw } from 'vue'
import type { Services } from '../core/services'
import { completionMark } from '../cart/completionMark'
import type { PriceHelpersKit } from '../catalogue/itemDataSvc/priceHelpers'
import type { ModalView, Popover } from '../common/overlays/modalViews'
import { isAllowed } from '../common/rights'
import type { CommonUtils } from '../common/screenKit'
import type { MasterDataKit } from '../master-data/kit/applicationCommonSettingsSvc'
import { installLive } from '../master-data/kit/masterLists'
import type { ListedPerson } from '../people/personDirectory'
import type { SupplierKit } from '../suppliers/supplierControllerCommonSvc'
import type { ItemScope } from './editor/stockChanges'
import { installItemFiles, type ItemFilesKit } from './screen/itemFiles'
import { installItemForms, type ItemFormsKit } from './screen/itemForms'
import { installItemLists, type ItemListsHost } from './screen/itemLists'
import { installItemScans, type ItemScansKit } from './screen/itemScans'
import { installKitPath, type KitPathKit } from './screen/kitPath'
import { installUnsavedEdits, type UnsavedEditsKit } from './screen/unsavedEdits'

interface SmallWindows {
  popover: Popover
  imeiNumbersArray: readonly (string | number)[]
  thisItemName: string
  showIMEINumberDetails(numbers: readonly (string | number)[], itemName: string): Promise<void>
  closeIMEINumberDetails(): void
  Calculator(): Promise<void>
  closeCalc(): void
  showToast(message: string, timeMs: number): void
}

export type ItemsScreen = MasterDataKit &
  ItemListsHost &
  ItemFormsKit &
  ItemScansKit &
  ItemFilesKit &
  KitPathKit &
  UnsavedEditsKit &
  PriceHelpersKit &
  SmallWindows &
  Pick<SupplierKit, 'inItemsScreen'> & { suppliersList: readonly ListedPerson[] }

export function ItemsCntrlr(screen: ItemsScreen, services: Services): void {
  const { itemDataSvc, itemsCommonDataSvc, itemsSearchPagination } = services
  const commonUtils = {} as CommonUtils
  const itemScope: ItemScope = {}

  services.commonControllerValidationSvc.loadScopeWithCommonValidationApis(screen, commonUtils)
  services.applicationCommonSettingsSvc.loadScopeWithApplicationCommonSettingsSvc(screen)
  services.supplierControllerCommonSvc.supplierCommonFunctions(screen)
  screen.inItemsScreen = true
  installLive(toRaw(screen), 'suppliersList', services.supplierDataSvc.getAllSuppliers)
  itemsCommonDataSvc.loadScopeWithItemsCommonFunctions(screen, itemScope)
  itemsCommonDataSvc.functionsSpecific2Item(screen)
  itemDataSvc.getCommonScopeFunctions(screen)
  itemsSearchPagination.handleSearch(screen)
  itemsSearchPagination.handlePagination(screen)
  services.COMMONFUNC.pagingView(screen, itemsCommonDataSvc)
  installItemLists(screen, commonUtils, services)
  installItemForms(screen, itemScope, commonUtils, services)
  installUnsavedEdits(screen, services)
  installItemScans(screen, services)
  installItemFiles(screen, commonUtils, services)
  installKitPath(screen, services)
  installSmallWindows(screen, commonUtils, services)
  services.GOBACK.backButtonHandle()
  void completionMark(services, 'stock change').tellIfLeft(screen)
  void openWhatWasAsked(screen, services)
}

async function openWhatWasAsked(screen: ItemsScreen, services: Services): Promise<void> {
  const { appState, itemsCommonDataSvc, pickers, screenRouter } = services
  const { state, parameters } = screenRouter.visit.value ?? {}
  const receivingId = parameters?.receivingId as number | string | undefined
  if (receivingId) return itemsCommonDataSvc.bulkItemPrintForReceiving(receivingId)
  if (state === 'app.itemLabels') return screen.openListOfBarCode()
  const pick = pickers.current('app.items')
  if (!pick) return
  if (isAllowed(appState, 'items', 'create')) return screen.addNewItem()
  screen.showErrorPopUp('You have no permission to create items.')
  pick.cancel()
}

function installSmallWindows(screen: SmallWindows, commonUtils: CommonUtils, services: Services): void {
  let numbersModal: ModalView | undefined
  let calculatorModal: ModalView | undefined

  const members: SmallWindows = {
    popover: services.modalViews.createPopover('Items/itemsPopOver', screen),
    imeiNumbersArray: [],
    thisItemName: '',
    async showIMEINumberDetails(imeiNumbersArray, thisItemName) {
      Object.assign(screen, { imeiNumbersArray, thisItemName })
      numbersModal = await commonUtils.createModalInstance('Items/imeiNumbersForItem', '', screen, numbersModal)
    },
    closeIMEINumberDetails: () => numbersModal?.remove(),
    async Calculator() {
      calculatorModal = await commonUtils.createModalInstance('Common/Calculator', '', screen, calculatorModal)
    },
    closeCalc: () => calculatorModal?.remove(),
    showToast(message, timeMs) {
      if (services.appState.clientType !== 'DeskTopApp') services.toast.show(message, timeMs)
    }
  }
  Object.assign(screen, members)
}
