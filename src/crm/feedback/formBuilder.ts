/** Building a feedback form, question by question. */
import type { Services } from '../../core/services'
import { creation } from '../crmKit'
import type { FeedbackScreen } from './FeedbackCntrlr'
import { TEXT_ANSWER, type FeedbackForm, type FormFields, type Question } from './feedbackRecords'

interface TypedQuestion extends Partial<Omit<Question, 'answer'>> {
  options: (string | undefined)[]
}

export interface FormBuilderKit {
  dynamicForm: { title?: string; form: TypedQuestion }
  /** The questions added so far, under the title as it is typed. */
  completeForm: FormFields
  /** The numbers of the option fields, from 1. */
  answerArray(): number[]
  createQuestion(): void
  removeQuestion(position: number): void
  submitForm(): Promise<void>
  deleteForm(form: FeedbackForm): Promise<void>
}

const blankQuestion = (): TypedQuestion => ({ answer_type: String(TEXT_ANSWER), options: [] })

export function installFormBuilder(screen: FeedbackScreen, { campaignServerApis }: Services): void {
  function typedQuestion(): Question {
    const { question = '', answer_type = TEXT_ANSWER, answer_number, options } = screen.dynamicForm.form
    if (Number(answer_type) === TEXT_ANSWER) return { question, answer_type }
    const entries = screen.answerArray().map((_, position) => [position, { value: options[position] ?? '' }] as const)
    return { question, answer_type, answer_number, answer: Object.fromEntries(entries) }
  }

  const blankBuilder = (): Pick<FormBuilderKit, 'dynamicForm' | 'completeForm'> => ({
    dynamicForm: { form: blankQuestion() },
    completeForm: {
      get title() {
        return screen.dynamicForm.title ?? ''
      },
      form: []
    }
  })

  const members: FormBuilderKit = {
    ...blankBuilder(),
    answerArray: () => Array.from({ length: Number(screen.dynamicForm.form.answer_number) }, (_, place) => place + 1),
    createQuestion() {
      screen.completeForm.form.push(typedQuestion())
      screen.dynamicForm.form = blankQuestion()
    },
    removeQuestion: position => void screen.completeForm.form.splice(position, 1),
    async submitForm() {
      const { question } = screen.dynamicForm.form
      const warning = `"${question}" is not in the form yet. Submit the form without it?`
      if (question && !(await screen.confirmLoss(warning, 'Warning'))) return
      await screen.send({
        creates: creation(
          'The form',
          screen.allFeedBackForms,
          ({ title }) => title === screen.completeForm.title.trim()
        ),
        call: () => campaignServerApis.submitFeedback({ generated_form: screen.completeForm }),
        accepted() {
          Object.assign(screen, blankBuilder())
          screen.showAlertPopup(
            'Feedback Form Generated Succesfully',
            'Feedback form created successfully. You can use it for survey.'
          )
        }
      })
    },
    deleteForm: form => screen.send({ call: () => campaignServerApis.deleteFeedBackForm(form) })
  }
  Object.assign(screen, members)
  screen.keepUnsaved(() => {
    const { completeForm, dynamicForm } = screen
    return completeForm.form.length > 0 || Boolean(dynamicForm.title || dynamicForm.form.question)
  })
}
