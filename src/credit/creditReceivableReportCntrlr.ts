/** The receivable and the payable report. They add nothing to the dues: they only filter them. */
import { computed, onScopeDispose, watch } from 'vue'
import type { Services } from '../core/services'
import { duesSearch } from './duesSearch'
import type { CreditReport } from './kit/creditReport'
import type { PersonDues } from './kit/viewElements'
import { paymentsHome } from './paymentControllers'
import type { PaymentsKit } from './paymentsControllerCommonSvc'

/**
 * Each key is both the choice offered on the screen and the value that picks the test, so renaming
 * one changes both.
 */
const FILTERS: Record<string, (dues: PersonDues) => boolean> = {
  All: () => true,
  'Crossed due Date': dues => dues.overDueDateAmt > 0,
  'Near due Date': dues => dues.nearDueDateAmt > 0
}

export interface CreditReportScreen extends PaymentsKit {
  creditSearchObj: { creditSearch: string }
  creditsSelectionFilter: string[]
  creditsSelectionFilterModel: string
  /** What passes the filter, and what of that passes the search. */
  readonly filteredDetails: PersonDues[]
  readonly shownDetails: PersonDues[]
  setCreditsSelectionFiltervalue(filter: string): void
}

export function creditReceivableReportCntrlr(screen: CreditReportScreen, services: Services): void {
  paymentsHome(screen, services)
  const search = duesSearch()
  // Joining runs on a timer, which would go on after the screen has gone.
  onScopeDispose(search.stop)
  // Runs when the map is replaced, not for the one that is there at the start. That costs only
  // time: find joins the values of any record not prepared yet.
  watch(
    () => screen.allCreditDetails,
    all => search.prepare([...all.values()])
  )

  screen.creditSearchObj = { creditSearch: '' }
  screen.creditsSelectionFilter = Object.keys(FILTERS)
  screen.creditsSelectionFilterModel = 'All'
  screen.setCreditsSelectionFiltervalue = filter =>
    void (screen.creditsSelectionFilterModel = filter === 'None' ? 'All' : filter)
  // The second builds on the first, so the search looks only through what the filter let pass. A
  // filter name that FILTERS lacks passes nothing, because the optional call then yields
  // undefined.
  Object.assign(screen, {
    filteredDetails: computed(() =>
      [...screen.allCreditDetails.values()].filter(dues => FILTERS[screen.creditsSelectionFilterModel]?.(dues))
    ),
    shownDetails: computed(() => search.find(screen.filteredDetails, screen.creditSearchObj.creditSearch))
  })

  // Comes after the defaults, so whatever a report handed over with the visit contains replaces
  // them.
  const report = services.screenRouter.visit.value?.parameters.report as CreditReport | undefined
  if (report) Object.assign(screen, report)
  else void screen.getCreditReportByDate(undefined, 'Customer')
}
