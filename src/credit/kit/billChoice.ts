/** Whose bills are paid, and which of them. */
import { toRef } from 'vue'
import { payable } from '../../common/numbers/money'
import { mayBeBooked } from '../../cart/bookOnce'
import type { Services } from '../../core/services'
import { debtorName } from '../../people/fullName'
import type { Database } from '../../platform/localDatabases'
import { readPresent } from '../../store-link/databases/presentData'
import type { PaymentsKit } from '../paymentsControllerCommonSvc'
import { ALL_BILLS, CHOSEN_BILLS, type PaymentInProgress, type SelectionType } from './paymentInProgress'
import {
  billFigures,
  duesOfPerson,
  viewElements,
  type PendingBill,
  type PersonDues,
  type ViewDescription
} from './viewElements'

interface Derived {
  /** Absent while nobody is picked. */
  readonly currentView?: ViewDescription
  /** Empty until the dues have been read. For a person who owes nothing it has only the name. */
  readonly paymentResp: Partial<PersonDues> & { name?: string }
  readonly paymentSelectionType: SelectionType
  /** All pending bills, or the ticked ones, and what is open of them. */
  readonly payingBills: PendingBill[]
  readonly payingAmount: number
}

export interface BillChoiceKit extends Derived {
  viewElements: typeof viewElements
  paymentSelectionList: Record<SelectionType, SelectionType>
  /** Why the dues could not be read. */
  duesFailure: string

  openCustomerSelect(): void
  openSupplierSelect(): void
  /** Reads the dues of the picked person, unless they have been read already. */
  readDues(): Promise<void>
  /** Reads them again before money is booked: another till may have taken some meanwhile. The ticks stay. */
  renewDues(): Promise<void>
  onpaymentSelectionTypeChange(type: SelectionType): void
  Add2payingAmount(bill: PendingBill, isTicked: boolean): void
  makePayment(): void
}

export function installBillChoice(screen: PaymentsKit, services: Services, payment: PaymentInProgress): void {
  const { appState, loggerSvc, navHandler, paymentsControllerCommonSvc, pickers } = services
  const bills = () => payment.dues?.pendingTransactions ?? []
  const payingBills = () => bills().filter(({ checked }) => checked || payment.paymentSelectionType === ALL_BILLS)

  const members: Omit<BillChoiceKit, keyof Derived> = {
    viewElements,
    paymentSelectionList: { [CHOSEN_BILLS]: CHOSEN_BILLS, [ALL_BILLS]: ALL_BILLS },
    duesFailure: '',

    openCustomerSelect: () =>
      pickers.open('app.customers', {
        text: 'Add to Payment',
        take: customer => paymentsControllerCommonSvc.setCustomerDetails(customer.person_id, customer),
        returnTo: 'app.paymentsView'
      }),
    openSupplierSelect: () =>
      pickers.open('app.suppliers', {
        text: 'Add Supplier',
        take: supplier => paymentsControllerCommonSvc.setSupplierDetails(supplier.person_id, supplier),
        returnTo: 'app.paymentsView'
      }),

    async readDues() {
      const { dues, payee } = payment
      if (!payee || dues) return
      screen.duesFailure = ''
      try {
        const read = await duesOfPerson(services, payee.kind, payee.id)
        // Somebody else may have been picked meanwhile.
        if (payment.payee === payee) payment.dues = read
      } catch (error) {
        loggerSvc.error(error)
        screen.duesFailure = `The dues of this ${payee.kind} could not be read.`
      }
    },
    async renewDues() {
      const { payee } = payment
      if (!payee || (await mayBeBooked(payment))) return
      const ticked = new Set(bills().flatMap(bill => (bill.checked ? billFigures(bill).id : [])))
      const read = (maindb: Database) => duesOfPerson(services, payee.kind, payee.id, maindb)
      try {
        const dues = await readPresent(services, read)
        for (const bill of dues.pendingTransactions ?? []) bill.checked = ticked.has(billFigures(bill).id)
        payment.dues = dues
      } catch (error) {
        loggerSvc.error(error)
      }
    },
    onpaymentSelectionTypeChange(type) {
      payment.paymentSelectionType = type
      for (const bill of bills()) delete bill.checked
    },
    Add2payingAmount: (bill, isTicked) => void (bill.checked = isTicked),
    makePayment: () => navHandler.push('app.creditPayments')
  }

  Object.assign(screen, members, {
    currentView: toRef(() => payment.payee && viewElements[payment.payee.kind]),
    paymentResp: toRef(() => {
      const { dues, payee } = payment
      return dues ? { ...dues, name: payee && debtorName({ [payee.kind]: payee.document }) } : {}
    }),
    paymentSelectionType: toRef(() => payment.paymentSelectionType),
    payingBills: toRef(payingBills),
    payingAmount: toRef(() =>
      payable(
        payingBills().reduce((sum, bill) => sum + billFigures(bill).pendingAmount, 0),
        appState.mergedConfigurationsData
      )
    )
  })
}
