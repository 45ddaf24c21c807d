/*
 * Stores the feedback forms a shop designs and gives out the replies of a period. The forms are in
 * `coredb`, while the replies are read from `maindb`. All calls need the same right, and a form is
 * checked in full before it gets its number.
 */
import { z } from 'zod'
import type { FeedbackForm, FeedbackReply } from '../../src/crm/feedback/feedbackRecords'
import { checkPeriod, storedEntry } from '../crm/crmInput'
import { existingEntry } from '../crm/entries'
import * as field from '../fields'
import { restCall, type RestCalls } from '../restCalls'

const right = 'crm.view'

/**
 * `answer_type` arrives as a number from 0 to 2 and is stored as text, so 2 becomes "2".
 */
const question = z.object({
  question: field.filledText('A question is empty.'),
  answer_type: field.wholeNumber(0, 2).transform(String),
  answer_number: field.optional(field.text),
  answer: field.optional(field.byId(z.object({ value: field.filledText('An option is empty.') })))
})

/**
 * A form without questions is refused here, so stored forms have at least one.
 */
const generated_form = z.object({
  title: field.filledText('The form needs a title.'),
  form: z.array(question).min(1, 'The form needs a question.')
})

export const feedback: RestCalls = {
  'feedback/addFeedback': restCall({
    verb: 'post',
    right,
    input: z.object({ generated_form }),
    async answer({ coredb }, { generated_form }) {
      const id = await coredb.nextNumber('feedbackForm')
      // `id` and `_id` come after the spread and share the number: 3 gives `feedbackForm_3`.
      const form: FeedbackForm = { ...generated_form, id, _id: `feedbackForm_${id}` }
      coredb.put(form)
      return { _id: form._id }
    }
  }),

  'feedback/getFeedBackForm': restCall({
    verb: 'get',
    right,
    onlyReads: true,
    answer: ({ coredb }) => coredb.list('feedbackForm')
  }),

  'feedback/deleteFeedBackForm': restCall({
    verb: 'post',
    right,
    input: storedEntry,
    async answer({ coredb }, { _id }) {
      // Marked, not removed: its number stays taken, or a later form would inherit its replies.
      coredb.put({ ...(await existingEntry(coredb, 'feedbackForm', _id)), deleted: '1' })
      return { _id }
    }
  }),

  'feedback/getRepliesForForm': restCall({
    verb: 'post',
    right,
    onlyReads: true,
    input: z.object({ dateStart: field.time, dateEnd: field.time }),
    async answer({ maindb }, { dateStart, dateEnd }) {
      checkPeriod(dateStart, dateEnd)
      // The time of a reply is the second part of its id: "f_1700000000000" gives 1700000000000.
      const timeOf = ({ _id }: FeedbackReply) => Number(_id.split('_')[1])
      const replies = await maindb.list<FeedbackReply>('f')
      // Both ends are included. An id without a number there gives NaN, which fails both
      // comparisons, so that reply is left out.
      return { data: replies.filter(reply => timeOf(reply) >= dateStart && timeOf(reply) <= dateEnd) }
    }
  })
}
