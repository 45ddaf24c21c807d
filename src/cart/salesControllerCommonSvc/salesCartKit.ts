/**
 * What the kit puts on a screen, a part of it from each file. Members call each other through
 * the screen, since screens may replace some of them:
 *
 *   interface SalesScreen extends SalesCartKit, SalesCartHost { gridOpen: boolean }
 *   interface OrderScreen extends Omit<SalesCartKit, 'cancelSale'>, SalesCartHost { cancelSale(table: number): void }
 */
import type { CommonValidationKit } from '../../common/screenKit'
import type { CheckoutRecord } from '../checkoutRecord'
import type { PaymentParams } from '../salesServerApis'
import type { AddItemKit } from './addItem'
import type { ApplySaleKit } from './applyServerSale'
import type { BatchKit } from './batches'
import type { CancelKit } from './cancel'
import type { CustomerKit } from './customer'
import type { DiscountKit } from './discount'
import type { DispatchKit } from './dispatchAddress'
import type { FocusKit } from './focus'
import type { ItemViewsKit } from './itemViews'
import type { KotReceiptKit } from './kotReceipt'
import type { LineEditKit } from './lineEdits'
import type { LostAnswerKit } from './lostAnswers'
import type { NewItemKit } from './newItem'
import type { OnTheGoPriceKit } from './onTheGoPrice'
import type { PaperCopiesKit } from './paperCopies'
import type { PaymentKit } from './payments'
import type { QuickPayKit } from './quickPay'
import type { ReceiptKit } from './receipt'
import type { SaleKit } from './sale'
import type { SalesSettingsKit } from './salesSettings'
import type { SearchBox } from './searchBox'
import type { StockWarningKit } from './stockWarnings'
import type { StoredSaleKit } from './storedSale'
import type { SuspendKit } from './suspend'
import type { UnderWayKit } from './underWay'
import type { UniqueUnitKit } from './uniqueUnits'
import type { WalkInKit } from './walkIn'
import type { WeighingKit } from './weighing'

export interface SalesCartKit
  extends
    Omit<CommonValidationKit, 'tmpInvoiceCustomerDetails' | 'focusOnPopUp' | 'resetFocusToSearch'>,
    SaleKit,
    UnderWayKit,
    ApplySaleKit,
    ItemViewsKit,
    AddItemKit,
    BatchKit,
    OnTheGoPriceKit,
    UniqueUnitKit,
    NewItemKit,
    LineEditKit,
    StockWarningKit,
    WeighingKit,
    DiscountKit,
    CustomerKit,
    WalkInKit,
    DispatchKit,
    PaymentKit,
    QuickPayKit,
    LostAnswerKit,
    ReceiptKit,
    PaperCopiesKit,
    KotReceiptKit,
    CancelKit,
    SuspendKit,
    StoredSaleKit,
    SalesSettingsKit,
    FocusKit {
  /** What the cashier enters about this sale; checkout sends it. */
  tmpInvoiceCustomerDetails: CheckoutRecord
}

/** What the kit calls on its screen. */
export interface SalesCartHost {
  /** Sends one payment and shows the answer. */
  callAddPaymentApi(payment: PaymentParams): unknown
  /** Makes the quick cash sale; resolves when it is through or refused. In easy process it comes without the record. */
  quickPayConfirmed?(sale?: CheckoutRecord): unknown
  /** Completes the paid sale, with all that was typed about it. */
  completeSale?(): unknown
  /** Drops a payment that was asked for in the customer's marketplace app. */
  cancelQuorvanePayments?(): unknown
  /** A device toast. */
  showToast?(message: string, duration: 'short' | 'long', position: 'center'): unknown
  /** Closes the window in which a line is edited. */
  CloseSalesEditModal?(): unknown
  bEditSaleItem?: boolean
  /** After the customer was taken off a table's order. */
  removeCustomerSuccess?(): unknown
  /** Closes the form of a new table. */
  closeNewTable?(): unknown
  saveTableOrderParams?: { table_no?: number | string }
}

/** How the kit itself sees its screen. */
export type CartScreen = SalesCartKit & SalesCartHost & SearchBox
