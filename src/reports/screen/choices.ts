/** What the drop-downs of the parameter windows offer. */
import { choices } from '../../common/choices'
import { VISITORS } from '../builders/visitors'

/**
 * Pairs the labels of the report windows with the values put into the parameters, and supplies the
 * parameters a window starts with. The starting "all" for sales and purchases is a value that all
 * four lists contain.
 */
export const SALE_TYPES = choices<string>({ All: 'all', Sales: 'sales', Returns: 'returns' })
export const CUSTOMER_TYPES = [...SALE_TYPES, ...choices<string>({ 'Otp Verified': VISITORS })]
export const PURCHASE_TYPES = choices<string>({
  All: 'all',
  Purchases: 'purchases',
  Returns: 'returns',
  Requisitions: 'requisitions'
})
/**
 * Differs from the purchase list in its second value, "receiving" in the singular, so the two are
 * not interchangeable.
 */
export const RECEIVING_TYPES = choices<string>({
  All: 'all',
  Receivings: 'receiving',
  Returns: 'returns',
  Requisitions: 'requisitions'
})

/** The fields that both windows have. */
export interface SharedParameters {
  start_date?: Date
  end_date?: Date
  /** The `date` of a preset. */
  Range?: string
  sale_type: string
  rec_type: string
  /**
   * Text, not a number or boolean: "0" counts as true in a condition, so compare with the value.
   */
  excel: string
  stock: string
  item_count: string
  dis: string
  customer?: number | string
}

/**
 * A function, so a caller gets an object and dates of its own. Both dates carry the current time
 * of day, not the bounds of the day.
 */
export const firstParameters = (): SharedParameters => ({
  start_date: new Date(),
  end_date: new Date(),
  sale_type: 'all',
  rec_type: 'all',
  excel: '0',
  stock: '1',
  item_count: 'all',
  dis: '0'
})
