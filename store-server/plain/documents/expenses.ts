import { fields, record } from '../promises'

/** Of a category no more is read than whether it is still there; of an expense, that it has changed. */
export const expenses = { exc_: record(fields('name deleted orderStatus')), ex_: record({}) }
