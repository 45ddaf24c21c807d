import type { StoredDocument } from '../../store-link/databases/storedDocument'

export const TEXT_ANSWER = 0
export const SINGLE_SELECT = 1
export const MULTIPLE_SELECT = 2

export interface Question {
  question: string
  /** One of the three above, as a number or a text. */
  answer_type: string | number
  answer_number?: string
  /** The options by their position, from "0". */
  answer?: Record<string, { value: string }>
}

export interface FormFields {
  title: string
  form: Question[]
}

export interface FeedbackForm extends StoredDocument, FormFields {
  id: number | string
}

/** Its id is a letter, the time in ms and the `id` of the form, joined by "_". */
export interface FeedbackReply extends StoredDocument {
  /** The customer's person id. */
  c: string
  /** By the question's position: a text, or which options were ticked. */
  answer: (string | Record<string, boolean>)[]
}

export interface RepliesRequest {
  dateStart?: Date
  dateEnd?: Date
  feedbackformId: string
}

export const optionsOf = ({ answer_type, answer = {} }: Question) =>
  Number(answer_type) === TEXT_ANSWER ? [] : Object.values(answer).map(({ value }) => value)
