/** Date ranges of reports and histories. */
import dayjs from 'dayjs'
import type { PopupKit } from './popupKit'

export interface DateRange {
  startDate: Date
  endDate: Date
  /** The end lies after the start. */
  isCorrect?: boolean
}

export interface DateKit {
  tempDate?: DateRange
  /** @unused Shows what is wrong, or gives true. Screens lock their button while `isCorrect` is false. */
  validateDate(start?: Date, end?: Date): true | undefined
  /** Sets `tempDate` to the last month. */
  getDefaultDate(): void
  dateChangeHandler(): void
}

export function installDateKit(screen: DateKit & PopupKit): void {
  const members: DateKit = {
    validateDate(start, end) {
      if (start && end && dayjs(start).isBefore(end)) return true
      screen.showAlertPopup(start && end ? 'Start date should be less than End Date' : 'Please enter valid date')
      return undefined
    },
    getDefaultDate() {
      const now = dayjs().startOf('second')
      screen.tempDate = { startDate: now.subtract(1, 'month').toDate(), endDate: now.toDate() }
      screen.dateChangeHandler()
    },
    dateChangeHandler() {
      const range = screen.tempDate
      if (range) range.isCorrect = dayjs(range.endDate).isAfter(range.startDate)
    }
  }
  Object.assign(screen, members)
}
