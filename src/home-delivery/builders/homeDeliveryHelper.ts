/**
 * @unused New and copied deliveries, and the rules of credit. The sales screens make a delivery from the cart, in
 * `sales/screen/delivery.ts`, and the store server checks the credit.
 */
import { SALE_ON_CREDIT, type SalePayment } from '../../cart/serverSale'
import type { Services } from '../../core/services'
import type { CustomerDocument } from '../../customers/customerRecords'
import type { SettingsDocument } from '../../settings/settingsDocument'
import type { DeliverySale } from './deliverySale'

type Debtor = Pick<CustomerDocument, 'allow_credit' | 'credit_balance' | 'credit_limit'>

interface NewOrder {
  orderStatus: string
  saleDoc: DeliverySale
}

/** These members do nothing, because there is no rule for these fields. */
const UPDATES = {
  updateSaleTime() {},
  updateCustomer() {},
  updateEmployee() {},
  updateComment() {},
  updateGlobalDiscount() {},
  updatePProfile() {},
  updatePayments() {}
}

export interface HomeDeliveryHelper extends Readonly<typeof UPDATES> {
  initializeSaleDoc(settings: SettingsDocument, loginName: string): DeliverySale
  initializeSaleDocFromExistingDoc(sale: DeliverySale): DeliverySale
  /** For the user who is logged in. */
  initializeHDDoc(): NewOrder
  initializeHDDocFromExistingDoc(order: NewOrder): NewOrder
  /** Whether the customer may buy on credit at all. */
  clickCreditPayments(customer?: Debtor): boolean
  getTotalCreditAmt(payments: readonly SalePayment[]): number
}

export function homeDeliveryHelper(services: Services): HomeDeliveryHelper {
  const { appState, utilsSvc } = services

  function initializeSaleDoc(settings: SettingsDocument, loginName: string): DeliverySale {
    const { name, first_name = '', last_name = '' } = services.employeeDataSvc.getEmployeeByName(loginName) ?? {}
    const { numberFormat, salesConfig, serverPrinter, taxProfile } = settings
    return {
      sales_info: {
        pProfileId: salesConfig?.pProfileId,
        sale_time: String(Date.now()),
        employee_id: name,
        comment: '',
        round_off_method: numberFormat?.roundOffMethod,
        globalDiscountInfo: { amt: 0, percent: 0, discountMethod: salesConfig?.discountMethod }
      },
      ui: {
        print_after_sale: serverPrinter?.printReceiptByDefault,
        allIMEINumbers: [],
        allSerialnumbers: [],
        maxLine: 0
      },
      fullInfo: {
        employeeFullName: first_name + last_name,
        profile: services.AppSettingDataSvc.getProfileById(taxProfile?.id ?? 0),
        applicationSettings: settings
      },
      payments: [],
      sale_items: [],
      temp: {},
      computation: {},
      status: {},
      bSuccess: false,
      message: '',
      sale_id: 0
    }
  }

  return {
    ...UPDATES,
    initializeSaleDoc,
    initializeSaleDocFromExistingDoc: sale => utilsSvc.clone(sale),
    initializeHDDoc: () => ({
      orderStatus: '',
      saleDoc: initializeSaleDoc(appState.mergedConfigurationsData ?? {}, appState.loggedInEmployeeId ?? '')
    }),
    initializeHDDocFromExistingDoc: order => utilsSvc.clone(order),
    clickCreditPayments: customer => customer?.allow_credit === 'Allow',
    getTotalCreditAmt: payments =>
      payments.reduce((sum, paid) => sum + (paid.payment_type === SALE_ON_CREDIT ? paid.payment_amount : 0), 0)
  }
}

export function isWithinCreditLimit(customer: Debtor | undefined, creditAdded: number, newCredit: number): boolean {
  if (!customer) return false
  return Number(customer.credit_balance ?? 0) + creditAdded + newCredit <= Number(customer.credit_limit ?? 0)
}
