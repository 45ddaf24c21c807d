/**
 * A payment in the customer's marketplace app, and the view of one category by its sub-categories. No button leads to
 * either. The payments at the till are in `screen/paymentSteps.ts`, its categories in `till/itemGrid.ts`.
 */
import type { CategoryEntry } from '../catalogue/categoryRegistry'
import type { CountedSubCategory } from '../catalogue/itemDataSvc/masterDataLookups'
import type { Services } from '../core/services'
import type { SalesScreen } from './SalesCntrlr'

export interface AppPaymentKit {
  /** Of the payment that the customer was asked for; empty while there is none. */
  quorvPaymentId?: string
  /** The request waits for the customer to scan the bill. */
  bRequestQuorvPay?: boolean
  /** @unused Gives the id of the new payment. */
  requestQuorvanePayment(bAllowScan?: boolean): Promise<string | undefined>
  /** @unused Looks once whether the customer has paid. */
  getPaidAmountForQuorvaneApp(): Promise<void>
  /** @unused Asks first. */
  cancelRequestedQuorvPayment(): Promise<void>
  cancelQuorvanePayments(): void
  unsetRequestQuorvPay(): void
}

export interface SubCategoryView {
  subCategoryView?: boolean
  /** Those outside its sub-categories. */
  numberOfItemsInCategory?: number
  subCategoriesForCategory?: CountedSubCategory[]
  /** @unused */
  showSubCategoryOfCategory(categoryId: number | string, category: CategoryEntry): void
}

export interface SalesCommonExt {
  salesCommonFuncExt(screen: SalesScreen): void
}

export function salesCommonExt(services: Services): SalesCommonExt {
  return {
    salesCommonFuncExt(screen) {
      installSubCategoryView(screen, services)
      installAppPayment(screen, services)
    }
  }
}

function installSubCategoryView(screen: SalesScreen, { COMMONFUNC, itemDataSvc }: Services): void {
  screen.showSubCategoryOfCategory = (categoryId, category) => {
    const selectedCategoryId = Number.parseInt(String(categoryId), 10)
    Object.assign(screen, {
      showItems: false,
      showCategories: false,
      showallItems: false,
      subCategoryView: true,
      currentPage: 0,
      numberOfItemsInCategory: category.saleItemCountExSubCategory ?? 0,
      selectedCategoryId,
      subCategoriesForCategory: COMMONFUNC.getCategorysSubCategory(screen as object, categoryId, itemDataSvc),
      selected_subCatName: ''
    })
    screen.getCategoryItems(selectedCategoryId)
  }
}

function installAppPayment(screen: SalesScreen, { loggerSvc, quorvCommonSvc, quorvPaymentSvc }: Services): void {
  const { showErrorPopup, showSuccessPopup } = quorvCommonSvc
  const customersNumber = () => screen.tmpInvoiceCustomerDetails.quorvId
  let request: Promise<string | undefined> | undefined
  let isWithdrawing = false

  async function ask(quorvNumber: string, amount: number): Promise<string | undefined> {
    try {
      const { data } = await quorvPaymentSvc.initPayment({ quorvNumber, amount, orderId: String(Date.now()) })
      return (screen.quorvPaymentId = data)
    } catch (error) {
      return void showErrorPopup(error)
    }
  }

  async function withdraw(): Promise<void> {
    if (isWithdrawing) return
    isWithdrawing = true
    try {
      await quorvPaymentSvc.cancelPayment(screen.quorvPaymentId)
      screen.quorvPaymentId = ''
      // Another type that was just picked stays.
      if (screen.payment_type === 'Quorvane App') screen.payment_type = 'Cash'
      showSuccessPopup('Payment Cancelled Succesfully')
    } catch {
      loggerSvc.error('The requested payment was not withdrawn')
    } finally {
      isWithdrawing = false
    }
  }

  const members: AppPaymentKit = {
    async requestQuorvanePayment(bAllowScan = false) {
      if (screen.quorvPaymentId || request) return
      const [quorvNumber, amount] = [customersNumber(), screen.paymntAmt.value]
      screen.bRequestQuorvPay = false
      if (!quorvNumber && !bAllowScan) return void showErrorPopup('Please Enter Quorv Number to Request Money')
      if (!amount) return void showErrorPopup('Please Enter Amount to Request Money')
      if (!quorvNumber) return void (screen.bRequestQuorvPay = true)
      request = ask(quorvNumber, amount).finally(() => (request = undefined))
      return request
    },
    async getPaidAmountForQuorvaneApp() {
      const quorvNumber = customersNumber()
      if (!quorvNumber || !screen.quorvPaymentId) return showErrorPopup('Missing Params')
      try {
        const { data } = await quorvPaymentSvc.getPaymentInfo(quorvNumber, screen.quorvPaymentId)
        const paid = quorvPaymentSvc.getPaidAmountFromPayDoc(data)
        if (!paid) throw 'No Payment has been made yet. Please Ask Customer to Pay using Quorvane App.'
        screen.serverSalesDataClone.salesData.amount_tendered = paid
        showSuccessPopup(`${paid} has been Paid Successfully using Quorvane App`)
      } catch (error) {
        showErrorPopup(error)
      }
    },
    async cancelRequestedQuorvPayment() {
      if (await screen.confirmStep('Sure to Cancel the Requested Payment ?', 'Cancel')) await withdraw()
    },
    cancelQuorvanePayments() {
      screen.unsetRequestQuorvPay()
      // A request that is still on its way is withdrawn when it has its id. The sale waits for neither.
      void Promise.resolve(request).then(() => (screen.quorvPaymentId ? withdraw() : undefined))
    },
    unsetRequestQuorvPay: () => void (screen.bRequestQuorvPay = false)
  }
  Object.assign(screen, members)
}
