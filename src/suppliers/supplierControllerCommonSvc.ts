/** The supplier form with all that belongs to it, for every screen that opens it. */
import type { Services } from '../core/services'
import type { CommonUtils, CommonValidationKit } from '../common/screenKit'
import type { ListedPerson } from '../people/personDirectory'
import { installPersonForm } from '../people/personForm'
import { installTradeHistory, type TradeHistoryKit } from '../people/tradeHistory'
import { installDeleteSupplier, type DeleteSupplierKit } from './form/deleteSupplier'
import { installSupplierForm, type SupplierFormKit } from './form/supplierForm'
import { installSupplierTabs, type SupplierTabsKit } from './form/supplierTabs'
import type { SupplierRecord } from './supplierRecords'

declare module '../core/appState' {
  interface AppState {
    /** @unused Every supplier, once a screen with the supplier kit was open. Ask `supplierDataSvc`. */
    supplier_data?: readonly ListedPerson[]
  }
}

export interface SupplierKit
  extends CommonValidationKit, SupplierFormKit, DeleteSupplierKit, SupplierTabsKit, TradeHistoryKit {
  /** What was just saved or deleted. */
  supplierSaveResultMsg: string
  /** Closes the form, unless another supplier was opened meanwhile, and shows what the store server said. */
  finishSupplier(supplier: SupplierRecord, message: string): void
}

export interface SupplierControllerCommonSvc {
  /** Installs the kit, the screen kit included. A controller calls it first, once a visit. */
  supplierCommonFunctions(screen: Partial<SupplierKit>): void
}

const MESSAGE_TIME_MS = 2000

export function supplierControllerCommonSvc(services: Services): SupplierControllerCommonSvc {
  return {
    supplierCommonFunctions(partial) {
      const { appState, commonControllerValidationSvc, paymentsQuerySvc, recQuerySvc, supplierDataSvc } = services
      const screen = partial as SupplierKit
      const commonUtils = {} as CommonUtils
      commonControllerValidationSvc.loadScopeWithCommonValidationApis(screen, commonUtils)
      appState.supplier_data = supplierDataSvc.getAllSuppliers()
      screen.supplierSaveResultMsg = ''
      screen.finishSupplier = (supplier, message) => {
        if (screen.ElementStruct === supplier) screen.ElementStruct = undefined
        commonUtils.showFlashMessage(JSON.stringify(message), MESSAGE_TIME_MS, 'supplierSaveResultMsg')
      }
      installPersonForm(screen, services, {
        type: 'Supplier',
        ownGroups: { 'Transaction Details': 'Common/supplierTransactionHistory' },
        others: supplierDataSvc.getAllSuppliers
      })
      installTradeHistory(screen, {
        documents: ({ personId, ...period }) =>
          recQuerySvc.getReceivingsDetails({ ...period, selectedSupplier: personId }),
        async dues(personId) {
          const { pendingTransactions = [] } = await paymentsQuerySvc.getPendingPaymentsForSupplier(personId)
          return new Map(
            pendingTransactions.map(({ receiving_id, receivings_info }) => [
              receiving_id,
              receivings_info.pending_amount
            ])
          )
        }
      })
      for (const install of [installSupplierForm, installDeleteSupplier, installSupplierTabs]) install(screen, services)
    }
  }
}
