/** Choosing weekdays one after another, for schedules, wishers and report schedules. */
import type { CrmKit } from './crmKit'

/** A day's number is its position. */
export const weekdayArr = ['Sunday', 'Monday', 'Tuesday', 'Wednesday', 'Thursday', 'Friday', 'Saturday']
export const EVERY_DAY = 'every'

export interface WeekdayKit {
  schedule: { day?: string; dayOfWeekArr: number[] }
  addWeekDay(day?: string): void
  deleteDay(position: number): void
}

export function installWeekdays(screen: WeekdayKit & CrmKit): void {
  // The choice is reset only when a day was added; a duplicate leaves it standing.
  function addToDayOfWeekArr(number: number): void {
    if (screen.schedule.dayOfWeekArr.includes(number)) return screen.showPopUp('Day already exists', 'Duplicate')
    screen.schedule.dayOfWeekArr.push(number)
    screen.schedule.day = ''
  }

  // With Monday already chosen, "every" adds the other six and reports one duplicate. An unknown
  // name adds nothing.
  screen.addWeekDay = day =>
    weekdayArr.forEach((name, number) => (day === EVERY_DAY || day === name) && addToDayOfWeekArr(number))
  // The position counts within the chosen days: with [1, 5], position 1 removes Friday.
  screen.deleteDay = position => void screen.schedule.dayOfWeekArr.splice(position, 1)
}
