/** The kit of all screens that pay off credit or report on it, and the payment that they carry along. */
import { reactive } from 'vue'
import type { ReportMailer } from '../bills/emailReport'
import type { ReportKitScreen } from '../bills/reportKit'
import type { Services } from '../core/services'
import type { PersonDocument } from '../people/personDocument'
import { databaseForFigures } from '../transactions/databaseChoice'
import { installBillChoice, type BillChoiceKit } from './kit/billChoice'
import { installCheckout, type CheckoutKit } from './kit/checkout'
import { installCreditReport, type CreditReportKit } from './kit/creditReport'
import { installMessages, type MessagesKit } from './kit/messages'
import { paymentOf, type Payee } from './kit/paymentInProgress'
import { installReminders, type RemindersKit } from './kit/reminders'
import { installTender, type TenderKit } from './kit/tender'
import { duesOfAll, type PersonDues } from './kit/viewElements'
import type { CreditDetails } from './paymentResp'
import type { Period } from './paymentsQuerySvc'

export interface PaymentsKit
  extends ReportKitScreen, BillChoiceKit, TenderKit, CheckoutKit, CreditReportKit, RemindersKit, MessagesKit {}

export interface PaymentsControllerCommonSvc {
  /** Installs the screen kit and the report kit too. */
  getPaymentsCommonFunction(screen: Partial<PaymentsKit>): void
  /** Both begin a payment; the next screen reads the person's dues. */
  setCustomerDetails(customerId: number, customer: Partial<PersonDocument>): void
  setSupplierDetails(supplierId: number, supplier: Partial<PersonDocument>): void
  /** Both reject when the dues can't be read. */
  getAllCustomerCreditDetails(period?: Period): Promise<CreditDetails<PersonDues>>
  getAllSupplierCreditDetails(period?: Period): Promise<CreditDetails<PersonDues>>
  /** Chooses which copy of the shop's data the dues are read from. */
  setDatabase(): void
}

export function paymentsControllerCommonSvc(services: Services): PaymentsControllerCommonSvc {
  const payment = reactive(paymentOf())
  const begin = (payee?: Payee) => void Object.assign(payment, paymentOf(payee))
  services.appEvents.on('appLogOut', () => begin())
  services.appEvents.on('pouchSvcClosed', () => begin())

  const setDatabase = () => services.paymentsQuerySvc.setDB(() => databaseForFigures(services))

  function allDues(kind: Payee['kind'], period?: Period) {
    setDatabase()
    return duesOfAll(services, kind, period)
  }

  return {
    setDatabase,
    setCustomerDetails: (id, document) => begin({ kind: 'customer', id, document }),
    setSupplierDetails: (id, document) => begin({ kind: 'supplier', id, document }),
    getAllCustomerCreditDetails: period => allDues('customer', period),
    getAllSupplierCreditDetails: period => allDues('supplier', period),

    getPaymentsCommonFunction(partial) {
      const screen = partial as PaymentsKit
      const mailer = {} as ReportMailer
      services.reportKit.reportCommonFunction(screen, mailer)
      setDatabase()
      installMessages(screen, services)
      installBillChoice(screen, services, payment)
      installTender(screen, services)
      installCheckout(screen, services, payment)
      installCreditReport(screen, services)
      installReminders(screen, services, mailer)
    }
  }
}
