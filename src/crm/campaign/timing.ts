/** The wizard's first step for schedules and wishers: on which days, and at which times. */
import type { Timing } from '../crmRecords'
import { dayAfter } from '../days'
import { EVERY_DAY, installWeekdays, type WeekdayKit } from '../weekdays'
import { MODES } from './campaignModes'
import type { CampaignScreen } from './promoCntrlr'

export interface TimingKit extends WeekdayKit {
  schedule: Timing
  clearSchedule(): void
  addTime(time: Timing['time']): void
  deleteTime(position: number): void
  nextStep(): void
}

export function installTiming(screen: CampaignScreen): void {
  installWeekdays(screen)

  const members: Omit<TimingKit, keyof WeekdayKit> = {
    clearSchedule() {
      const endDate = dayAfter(screen.referenceDay, { months: 1 })
      screen.schedule = { dayOfWeekArr: [], timeOfDayArr: [], startDate: new Date(), endDate, day: EVERY_DAY }
    },
    addTime(time) {
      if (!time) return
      const isListed = screen.schedule.timeOfDayArr.some(listed => +new Date(listed) === +new Date(time))
      if (isListed) return screen.showPopUp('Time already exists', 'Duplicate')
      screen.schedule.timeOfDayArr.push(time)
      screen.schedule.time = ''
    },
    deleteTime: position => void screen.schedule.timeOfDayArr.splice(position, 1),
    nextStep() {
      const timing = screen.mode === 'wisherCmp' ? completeWisher(screen.schedule) : completeSchedule(screen.schedule)
      if (!timing) return screen.showPopUp('Fill all the required fields', 'Warning')
      screen.schedule = timing
      screen.step = MODES[screen.mode].steps[1]
      screen.addWeekDay(timing.day)
      screen.addTime(timing.time)
    }
  }
  Object.assign(screen, members)
}

const completeSchedule = (timing: Timing) => (timing.startDate && timing.endDate ? timing : undefined)

function completeWisher({ startDate: _start, endDate: _end, ...timing }: Timing): Timing | undefined {
  const daysBefore = timing.onType === 'true' || timing.repeat === 'true' ? 0 : timing.daysBefore
  return timing.type && daysBefore !== undefined ? { ...timing, daysBefore } : undefined
}
