/** The shop's feedback forms in memory, fed by replication. */
import type { Services } from '../../core/services'
import type { FeedbackForm } from './feedbackRecords'

export interface FeedBackSvc {
  /** Reading it in a template or computed follows its changes. */
  getAllFeedbackForm(): readonly FeedbackForm[]
}

export function feedBackSvc({ pouchChangesEventHelper }: Services): FeedBackSvc {
  const forms = pouchChangesEventHelper.initCollection2<FeedbackForm>('feedbackForm', { database: 'coredb' })
  return { getAllFeedbackForm: () => forms.list }
}
