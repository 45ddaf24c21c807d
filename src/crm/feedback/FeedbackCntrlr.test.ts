/*
 * Drives the form builder and the report of replies through their shared screen against a test
 * server. The first test builds and submits a form, then compares what the server returns with
 * what replication brings back to the screen. The second stores replies, narrows the report by
 * question and customer, and lets a later call fail.
 */
import { expect, it, vi } from 'vitest'
import { noteFault } from '../../../test/harness/faults'
import { openScreen } from '../../../test/harness/openScreen'
import type { FeedbackScreen } from './FeedbackCntrlr'
import { answerText } from './repliesReport'

it('builds text questions, drops surplus options, and never gives a number twice', async () => {
  const { screen, services, answer } = await openScreen<FeedbackScreen>('app.feedback-form', {
    shop: { plain: noteFault }
  })
  // Removes the only form, so a number worked out from the forms that are left would start at 1
  // again; the new form must get 2.
  await screen.deleteForm(screen.allFeedBackForms()[0])
  // Three options for an answer_number of 2, so "C" has to be dropped.
  const form = { question: 'Which?', answer_type: '2', answer_number: '2', options: ['A', 'B', 'C'] }
  screen.dynamicForm = { title: 'Survy', form }
  screen.createQuestion()
  // Only the text is set: createQuestion must have put the type back to "0", a text answer without
  // options.
  screen.dynamicForm.form.question = 'Why?'
  screen.createQuestion()
  screen.dynamicForm.title = 'Survey'
  screen.dynamicForm.form.question = 'When?'
  // "When?" was typed but never added. "Cancel" keeps it in its field, and "Ok" submits the form
  // without it.
  await Promise.all([screen.submitForm(), answer('Cancel')])
  expect(screen.dynamicForm.form.question).toBe('When?')
  await Promise.all([screen.submitForm(), answer('Ok')])

  const { data } = await services.campaignServerApis.getFeedBackForm()
  expect(data).toMatchObject([{ id: 2, title: 'Survey' }])
  expect(data[0].form).toEqual([
    { question: 'Which?', answer_type: '2', answer_number: '2', answer: { 0: { value: 'A' }, 1: { value: 'B' } } },
    { question: 'Why?', answer_type: '0' }
  ])
  await expect.poll(() => screen.allFeedBackForms().map(({ title }) => title)).toEqual(['Survey'])
})

it('reports the replies under their own form and question, and keeps them over a failed call', async () => {
  const { screen, services, server, answer } = await openScreen<FeedbackScreen>('app.feedback-reports', {
    shop: { plain: noteFault }
  })
  // 10 begins with 1, so a reply has to be matched to its form by the whole last part of its id.
  await server.databases.maindb.put({ _id: `f_${Date.now()}_10`, c: '1', answer: ['Of another form'] })
  await server.databases.maindb.put({ _id: `f_${Date.now()}_1`, c: '1', answer: ['Just now', 'Just now', 'Just now'] })
  const shown = () =>
    screen.reports?.flatMap(({ questions, replies }) =>
      questions.flatMap(({ position }) => replies.map(reply => answerText(reply, position)))
    )
  await screen.getReplies()
  screen.filterParam.question = 'dairy'
  expect(shown()).toEqual(['1, 3', '2', '1, 2', 'Just now'])
  screen.filterParam.question = 'better'
  // Read while only the question narrows the report, so index 2 is the third of the four replies.
  // That customer gave no answer to this question, hence "NA".
  screen.filterParam.search = screen.reports![0].replies[2].customer!.phone_number!
  expect(shown()).toEqual(['NA'])

  // Every further call fails, yet the replies read before and both filters must stay.
  vi.spyOn(services.campaignServerApis, 'getRepliesForForm').mockRejectedValue({ status: 0 })
  await screen.getReplies()
  expect([await answer('Close'), shown()]).toEqual(['Error\nFailed', ['NA']])
})
