/**
 * What a screen can do with stored sales and purchases: show, reprint, reject, edit and mail them.
 * Reports, returns and credit payments install it. It asks for no right: the screen decides what it offers.
 */
import type { CommonValidationKit } from '../common/screenKit'
import type { Services } from '../core/services'
import { installBillChanges, type BillChanges } from './billChanges'
import { emailReport, type ReportMailer, type ReportMailNotice } from './emailReport'
import { installRowSelection, type RowSelection } from './rowSelection'
import { installStoredReceipts, type StoredReceipts } from './storedReceipts'

export interface ReportKitScreen
  extends CommonValidationKit, StoredReceipts, RowSelection, BillChanges, ReportMailNotice {}

export interface ReportKit {
  /** Installs the screen kit too. Its members replace those of the same name that a cart's kit put there. */
  reportCommonFunction(screen: Partial<ReportKitScreen>, thisScope?: Partial<ReportMailer>): void
}

export function reportKit(services: Services): ReportKit {
  return {
    reportCommonFunction(partial, thisScope = {}) {
      const screen = partial as ReportKitScreen
      services.commonControllerValidationSvc.loadScopeWithCommonValidationApis(screen)
      installStoredReceipts(screen, services)
      installRowSelection(screen)
      installBillChanges(screen, services)
      thisScope.emailReport = mail => emailReport(screen, services, mail)
    }
  }
}
