/*
 * Builds a supplier's record from the field names that customers have.
 */
import { fields, record } from '../promises'
import { PERSON } from './customers'

export const supplier = record(fields(PERSON))
