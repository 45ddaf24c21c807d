/** Small questions about records that forms and lists ask. */
import type { UniqueDetails } from '../screenKit/uniqueNumbers'

type Id = number | string

export const recordHelpers = {
  /** The ids of picked records. */
  formatTaxinput: <RecordId extends Id>(records: readonly { id: RecordId }[] = []): RecordId[] =>
    records.map(({ id }) => id),

  /** The id of a record or the id itself; 0 for nothing. */
  getIdFromObj<RecordId extends Id>(value?: { id: RecordId } | RecordId | null): RecordId | 0 {
    if (!value) return 0
    return typeof value === 'object' ? value.id : value
  },

  bObjectNotEmpty: (value: unknown): boolean => Object.keys(Object(value) as object).length > 0,

  validateEmp: <Employee extends { name?: string }>(loginName: string, employees: readonly Employee[]): Employee[] =>
    employees.filter(({ name }) => name === loginName),

  /** Whether both describe the same unit. The order of IMEI numbers counts. */
  compare2UniqueDetails(one: Partial<UniqueDetails>, other: Partial<UniqueDetails>): boolean {
    if (one.serialnumber !== other.serialnumber) return false
    if (!one.imeiNumbers || !other.imeiNumbers) return one.imeiNumbers === other.imeiNumbers
    return (
      one.imeiNumbers.length === other.imeiNumbers.length &&
      one.imeiNumbers.every((imei, slot) => String(imei) === String(other.imeiNumbers?.[slot]))
    )
  }
}
