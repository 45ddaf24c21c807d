/** The three feedback screens: their menu, the form builder and the report of replies. */
import type { StateName } from '../../core/screenStates'
import type { Services } from '../../core/services'
import { isOnMenu } from '../../common/rights'
import { installCrmKit, type CrmKit } from '../crmKit'
import type { FeedbackForm } from './feedbackRecords'
import { installFormBuilder, type FormBuilderKit } from './formBuilder'
import { installRepliesReport, type RepliesReportKit } from './repliesReport'

/**
 * One type serves all three screens: whichever is open carries the menu, the builder and the
 * report together.
 */
export interface FeedbackScreen extends CrmKit, FormBuilderKit, RepliesReportKit {
  entries: { name: string; icon: string; state: StateName }[]
  changeState(state: StateName): void
  allFeedBackForms(): readonly FeedbackForm[]
}

const ENTRIES: FeedbackScreen['entries'] = [
  { name: 'Feedback', icon: 'edit_note', state: 'app.feedback-form' },
  { name: 'Feedback Report', icon: 'forum', state: 'app.feedback-reports' }
]

export function FeedbackCntrlr(screen: FeedbackScreen, services: Services): void {
  // Comes first, so that its members, such as send and showConfirm, are in place when the builder
  // and the report are installed on the same screen.
  installCrmKit(screen, services)
  // Asked once, when the screen opens. Without the "payments" right the menu is empty.
  screen.entries = isOnMenu(services.appState, 'payments') ? ENTRIES : []
  screen.changeState = state => services.navHandler.push(state)
  // Hands over the function, not its result, so each call reads the current list and a template
  // follows replication. It does not use `this`, so it works detached from its service.
  screen.allFeedBackForms = services.feedBackSvc.getAllFeedbackForm
  installFormBuilder(screen, services)
  installRepliesReport(screen, services)
}
