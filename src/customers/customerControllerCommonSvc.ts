/** The customer form with all that belongs to it, for every screen that opens it. */
import type { Services } from '../core/services'
import { installPersonForm } from '../people/personForm'
import { installTradeHistory, type TradeHistoryKit } from '../people/tradeHistory'
import type { CommonUtils, CommonValidationKit } from '../common/screenKit'
import type { CustomerRecord } from './customerRecords'
import { installCustomerForm, type CustomerFormKit } from './form/customerForm'
import { installCustomerOtp, type CustomerOtpKit } from './form/customerOtp'
import { installCustomerTags, type CustomerTagsKit } from './form/customerTags'
import { installDeleteCustomer, type DeleteCustomerKit } from './form/deleteCustomer'

export interface CustomerKit
  extends CommonValidationKit, CustomerFormKit, CustomerOtpKit, CustomerTagsKit, DeleteCustomerKit, TradeHistoryKit {
  /** What was just saved or deleted. */
  resultMessage: string
  /** Closes the form, unless another customer was opened meanwhile, and shows what the store server said. */
  finish(customer: CustomerRecord, message: string): void
}

export interface CustomerControllerCommonSvc {
  /** Installs the kit, the screen kit included. Each controller calls it first, once a visit. */
  loadApis(screen: Partial<CustomerKit>): void
}

const MESSAGE_TIME_MS = 2000

const OWN_GROUPS = { 'Transaction Details': 'Common/transactionHistory', Tags: 'Customers/customerTags' }

export function customerControllerCommonSvc(services: Services): CustomerControllerCommonSvc {
  return {
    loadApis(partial) {
      const { commonControllerValidationSvc, customerDataSvc, paymentsQuerySvc, salesQuerySvc } = services
      const screen = partial as CustomerKit
      const commonUtils = {} as CommonUtils
      commonControllerValidationSvc.loadScopeWithCommonValidationApis(screen, commonUtils)
      screen.resultMessage = ''
      screen.finish = (customer, message) => {
        if (screen.ElementStruct === customer) screen.closeModal()
        commonUtils.showFlashMessage(JSON.stringify(message), MESSAGE_TIME_MS, 'resultMessage')
      }
      installPersonForm(screen, services, {
        type: 'Customer',
        ownGroups: OWN_GROUPS,
        others: customerDataSvc.getAllCustomers
      })
      installTradeHistory(screen, {
        documents: ({ personId, ...period }) =>
          salesQuerySvc.getSalesDetails({ ...period, selectedCustomer: personId }),
        async dues(personId) {
          const { pendingTransactions = [] } = await paymentsQuerySvc.getPendingPaymentsByCustomer(personId)
          return new Map(pendingTransactions.map(({ sale_id, sales_info }) => [sale_id, sales_info.pending_amount]))
        }
      })
      for (const install of [installCustomerForm, installCustomerOtp, installCustomerTags, installDeleteCustomer])
        install(screen, services)
    }
  }
}
