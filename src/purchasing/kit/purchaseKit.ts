/** All that the purchase kit puts on a screen, and what its jobs share. */
import type { ItemSearchKit } from '../../catalogue/itemsSearchPagination/itemsSearchPagination'
import type { ListedItem } from '../../catalogue/itemRecords'
import type { KitViews } from '../../cart/salesControllerCommonSvc/kitViews'
import type { ItemEditorKit } from '../../items/itemsCommonDataSvc'
import type { CartHolder, PurchaseSearch } from '../receivingDataSvc'
import type { ItemRequest, ModeRequest, PaymentParams } from '../receivingsServerApis'
import type { AddItemKit } from './addItem'
import type { CancelKit } from './cancel'
import type { CartSyncKit } from './cartSync'
import type { CompletionKit } from './completion'
import type { DiscountKit } from './discounts'
import type { KeyboardSearchKit } from './keyboardSearch'
import type { LineEditKit } from './lineEdit'
import type { PaymentKit } from './payments'
import type { NewLineKit } from './recevingCommonCntrlSvcExt'
import type { RemoveItemKit } from './removeItem'
import type { SupplierOfPurchaseKit } from './supplier'
import type { UniqueNumbersKit } from './uniqueNumbers'

export const TEMPLATES = {
  lineForm: 'Receivings/addBatch',
  uniqueNumbers: 'Receivings/UniqueNumbersPurchaseForm',
  variants: 'Receivings/RecevingItemAttribut',
  units: 'Receivings/muItemReceive',
  foundItems: 'Sales/salesSelectItem',
  receipt: 'Receivings/receiptReceivings',
  invoice: 'Receivings/invoiceReceivings'
}

export type PurchaseViews = KitViews<keyof typeof TEMPLATES>

export interface SharedRecords {
  serverReceiveDataClone: CartHolder
  paymentParams: PaymentParams
  add2CartParams: ItemRequest
  changeModeParams: ModeRequest
  searchText: PurchaseSearch
  /** The page of items on show. */
  itemsList: readonly ListedItem[]
  /** False once a paid purchase is being completed. */
  only_sale_check: boolean
}

interface Own
  extends
    SharedRecords,
    CartSyncKit,
    AddItemKit,
    RemoveItemKit,
    KeyboardSearchKit,
    LineEditKit,
    UniqueNumbersKit,
    DiscountKit,
    SupplierOfPurchaseKit,
    PaymentKit,
    CompletionKit,
    CancelKit {}

/** What the kit calls where its screen has it. */
interface Neighbours
  extends
    Partial<Pick<ItemSearchKit, 'itemSearchObject' | 'clearSearch'>>,
    Partial<Pick<NewLineKit, 'openItemAttributeModal' | 'openMultipleUnitsModal'>> {
  showToast?(message: string): void
  showAllItems?(): void
}

export interface PurchaseKit extends Omit<ItemEditorKit, keyof Own | keyof Neighbours>, Own, Neighbours {}

export const shownPurchase = (screen: Pick<SharedRecords, 'serverReceiveDataClone'>) =>
  screen.serverReceiveDataClone.receiveData
