/** Who owes what: all customers, or all suppliers. */
import { markRaw } from 'vue'
import type { ModalView } from '../../common/overlays/modalViews'
import type { Services } from '../../core/services'
import type { CreditDetails } from '../paymentResp'
import type { PaymentsKit } from '../paymentsControllerCommonSvc'
import type { Period } from '../paymentsQuerySvc'
import type { PendingBill, PersonDues, ViewDescription } from './viewElements'

/**
 * Either 'Customer' or 'Supplier'. These are the capitalised titles, not the lower-case keys of
 * `PersonKind`, so the two can't be compared with each other.
 */
type PersonType = ViewDescription['title']

/**
 * `read` builds these three together and they reach the screen in one assignment, so the title and
 * the person type fit the dues on show.
 */
export interface CreditReport {
  allCreditDetails: CreditDetails<PersonDues>
  /** Empty until there is a report. */
  reportTitle: string
  personType: PersonType
}

export interface CreditReportKit extends CreditReport {
  /**
   * What the user has entered so far. Either date may be missing, which is why it passes through
   * `checked` before a read.
   */
  creditRpt: Partial<Period>
  creditsOfThis: PendingBill[]

  openCreditReceivableReport(): Promise<void>
  openCreditPaybleReport(): Promise<void>
  /** Shows the report on this screen. Without a period it has all dues. */
  getCreditReportByDate(period: Partial<Period> | undefined, personType: PersonType): Promise<void>
  /** @unused The bills behind one row, in a window. */
  showCreditDetails(dues: PersonDues): void
  closeCreditDetails(): void
}

/**
 * The overlay goes after 5 s even if the dues are still being read. The read itself goes on and
 * its result is still used.
 */
const LONGEST_COVER_MS = 5000
const UNREADABLE = 'The dues could not be read. Please try again.'

export function installCreditReport(screen: PaymentsKit, services: Services): void {
  const { displayFilters, loadingOverlay, loggerSvc, modalViews, navHandler, paymentsControllerCommonSvc } = services
  let details: ModalView | undefined

  // Resolves with a complete report or throws a text for the user. The real error goes to the log,
  // because the thrown text doesn't tell the cause.
  async function read(personType: PersonType, period?: Period): Promise<CreditReport> {
    const { getAllCustomerCreditDetails: ofCustomers, getAllSupplierCreditDetails: ofSuppliers } =
      paymentsControllerCommonSvc
    const uncover = loadingOverlay.cover('Loading...')
    const timer = setTimeout(uncover, LONGEST_COVER_MS)
    try {
      // Thousands of bills that never change: following them would cost more than reading them.
      const allCreditDetails = markRaw(await (personType === 'Customer' ? ofCustomers : ofSuppliers)(period))
      return { allCreditDetails, personType, reportTitle: titleOf(period) }
    } catch (error) {
      loggerSvc.error(error)
      throw UNREADABLE
    } finally {
      // A read that ends within 5 s must stop the timer, or it would call `uncover` later, when
      // this read has long ended.
      clearTimeout(timer)
      uncover()
    }
  }

  const titleOf = (period?: Period) =>
    period
      ? `From ${displayFilters.date(period.start_date)} To ${displayFilters.date(period.end_date)}`
      : 'Overall Pending Payments'

  // Reads before it navigates: if the dues can't be read, the user stays where they are. The
  // report travels as a parameter of the new screen.
  const open = (personType: PersonType) =>
    screen.runAlone(async () => navHandler.push('app.creditReceivableReport', { report: await read(personType) }))

  const members: CreditReportKit = {
    allCreditDetails: new Map(),
    reportTitle: '',
    personType: 'Customer',
    creditRpt: { start_date: monthsAgo(2), end_date: new Date() },
    creditsOfThis: [],

    openCreditReceivableReport: () => open('Customer'),
    openCreditPaybleReport: () => open('Supplier'),
    // `checked` throws before the overlay is shown and before anything is read. The screen is
    // assigned to only after a successful read, so a failure leaves the earlier report on show.
    getCreditReportByDate: (period, personType) =>
      screen.runAlone(async () => Object.assign(screen, await read(personType, period && checked(period)))),
    showCreditDetails({ pendingTransactions }) {
      screen.creditsOfThis = pendingTransactions
      // Removes the window of the row opened before, so that two of them don't lie on top of each
      // other.
      details?.remove()
      details = modalViews.create('Payments/creditTransactions', screen)
      details.show()
    },
    closeCreditDetails: () => details?.remove()
  }
  Object.assign(screen, members)
}

function checked({ start_date, end_date }: Partial<Period>): Period {
  if (!start_date || !end_date) throw 'Please enter both dates.'
  // The start counts from its midnight: from 3 PM to 10 AM of the same day is accepted. `setHours`
  // works on a copy, since it would change the caller's date.
  if (new Date(start_date).setHours(0, 0, 0, 0) > end_date.getTime()) throw 'The From date lies after the To date.'
  return { start_date, end_date }
}

/** One month before 31 March is 3 March, because February has no 31st day. */
function monthsAgo(months: number): Date {
  const date = new Date()
  // A negative month runs into the year before: in January, 0 - 2 = -2 gives November.
  date.setMonth(date.getMonth() - months)
  return date
}
