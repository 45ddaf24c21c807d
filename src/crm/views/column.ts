/** A column of a RecordTable. */
export interface Column<Row> {
  head: string
  text(row: Row): string | number | undefined
  /** Takes the room that is left, and wraps; the others are never broken. */
  isLong?: boolean
}
