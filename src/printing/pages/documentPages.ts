/** What each print page draws from its parameters. */
import { h, type VNode } from 'vue'
import { dateTimeText } from '../../common/numbers/dates'
import { provideScreen } from '../../core/useScreen'
import type { ShopOnPaper } from '../paper/shopOnPaper'
import { receiptKit } from '../receipt/receiptCommon'
import ReceiptPaper from '../receipt/views/ReceiptPaper.vue'
import { printedCreditSheet } from '../sheets/creditSheet'
import DocumentSheet from '../sheets/DocumentSheet.vue'
import KitchenTicket from '../sheets/KitchenTicket.vue'
import PlanSheet from '../sheets/PlanSheet.vue'
import { expenseSheet, orderBillSheet, packageSheet, reportSheet } from '../sheets/printOnlySheets'
import PurchaseSheet from '../sheets/PurchaseSheet.vue'
import type { Sheet } from '../sheets/sheet'
import type { PageName, PageParameters } from './pageAddress'

/**
 * Labels are left out because their page builds its elements itself, without Vue.
 */
export type DocumentName = Exclude<PageName, 'barcode_elements'>

/** Called while the page's application is set up. */
type DocumentPages = { [Name in DocumentName]: (parameters: PageParameters[Name], shop: ShopOnPaper) => VNode }

const draw = (sheet: Sheet) => h(DocumentSheet, { sheet })

/**
 * The mapped type demands an entry for each document name, so a page added to `PageName` doesn't
 * compile until it is drawn here. The parameters differ in shape: `salesData` is a sale for the
 * invoice, the lines for the kitchen, and a plan or an expense further down.
 */
export const DOCUMENT_PAGES: DocumentPages = {
  invoiceUnified({ serverSalesDataClone, fuelData }, { settings }) {
    // Without a sale an empty one is drawn, so the kit and the paper still have an object to read.
    const sale = serverSalesDataClone?.salesData ?? {}
    const isFuel = Boolean(settings.isFuelReceipt)
    const kit = receiptKit(settings.invoiceSettings ?? {}, sale, isFuel)
    // The paper gets just the sale as a property. The kit, the fuel data and the sign that this is
    // a print page reach it this way, so this call has to stay ahead of the drawing.
    provideScreen({ ...kit, serverSalesDataClone, fuelData, isPrintPage: true })
    return h(ReceiptPaper, { sale })
  },
  // The present time stands in only when `sale_time` is null or undefined; an empty text is kept
  // as it is.
  kotPrint: ({ serverSalesDataClone: { salesData, tableNo, order_no, sale_time, employee, customer, note } }, shop) =>
    h(KitchenTicket, {
      lines: salesData,
      tableNo,
      orderNo: order_no,
      time: sale_time ?? dateTimeText(new Date(), shop.settings),
      employee,
      customer,
      note
    }),
  variantDetails: ({ varDetails }, shop) => draw(packageSheet(varDetails, shop)),
  // Either part may be missing: the report is then drawn from an empty summary or without rows.
  reportPrintTemplate: ({ summaryReport, rData }) => draw(reportSheet(summaryReport ?? {}, rData ?? [])),
  purchaseInvoice: ({ serverReceiveDataClone }) => h(PurchaseSheet, { purchase: serverReceiveDataClone.receiveData }),
  // The payment lies two levels deep, under the same name twice; `printedCreditSheet` needs the
  // inner one.
  creditReceiptForPrint: ({ creditPaymentData }, shop) =>
    draw(printedCreditSheet(creditPaymentData.creditPaymentData, shop)),
  receiptHCopyProductionPlanningModal: ({ serverSalesDataClone }) =>
    h(PlanSheet, { plan: serverSalesDataClone.salesData }),
  receiptExpenseHardCopy: ({ serverSalesDataClone }, shop) => draw(expenseSheet(serverSalesDataClone.salesData, shop)),
  orderBillPrint: ({ serverSalesDataClone }, shop) => draw(orderBillSheet(serverSalesDataClone.orderData, shop))
}
