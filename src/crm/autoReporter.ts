/** On which days the store server mails its reports, and to whom. */
import type { Services } from '../core/services'
import { asText } from '../common/asText'
import { creation, installCrmKit, switchEntry, type CrmKit } from './crmKit'
import type { ReportSchedule } from './crmRecords'
import { installRowLimit } from './lists/rowLimit'
import type { SwitchListScreen } from './lists/switchLists'
import { EVERY_DAY, installWeekdays, type WeekdayKit } from './weekdays'

export interface AutoReporterScreen extends CrmKit, WeekdayKit, SwitchListScreen<ReportSchedule> {
  /** Of the date in `dayOfMonth` only the day counts. */
  schedule: WeekdayKit['schedule'] & { emailArr: string[]; email?: string; dayOfMonth?: Date }
  addEmail(address?: string): void
  deleteEmail(position: number): void
  clearSchedule(): void
  create(): Promise<void>
  deleteReporter(schedule: ReportSchedule): Promise<void>
}

export function autoReporter(screen: AutoReporterScreen, services: Services): void {
  const { autoReporterApi } = services.campaignServerApis
  installCrmKit(screen, services)
  installWeekdays(screen)
  installRowLimit(screen)
  const emptySchedule = () => ({ dayOfWeekArr: [], emailArr: [], day: EVERY_DAY })
  const goHome = () => services.navHandler.setRootAndGo('app.permitted_modules')

  const members: Partial<AutoReporterScreen> = {
    entries: services.campaignSvc.getAutoReporterArr,
    addEmail(address) {
      if (!address) return
      if (screen.schedule.emailArr.includes(address)) return screen.showPopUp('Email already exists', 'Duplicate')
      screen.schedule.emailArr.push(address)
      screen.schedule.email = ''
    },
    deleteEmail: position => void screen.schedule.emailArr.splice(position, 1),
    clearSchedule: () => void (screen.schedule = emptySchedule()),
    create() {
      screen.addWeekDay(screen.schedule.day)
      screen.addEmail(screen.schedule.email)
      const schedule = { ...screen.schedule, dayOfMonth: screen.schedule.dayOfMonth?.getDate(), status: 'pending' }
      return screen.send({
        creates: creation(
          'The schedule',
          screen.entries,
          ({ emailArr }) => String(emailArr) === String(schedule.emailArr)
        ),
        call: () => autoReporterApi(schedule),
        accepted() {
          screen.clearSchedule()
          screen.showPopUp('New auto report schedule created!', 'Success', goHome)
        }
      })
    },
    changeStatus: schedule => switchEntry(screen, schedule, screen.entries, autoReporterApi),
    deleteReporter: schedule =>
      screen.showConfirm(() =>
        screen.send({
          call: () => autoReporterApi({ ...schedule, deleted: '1', status: 'completed' }),
          accepted: () => screen.showPopUp('Reporter deleted!', 'Success')
        })
      )
  }
  Object.assign(screen, members)
  screen.clearSchedule()
  screen.keepUnsaved(() => asText(screen.schedule) !== asText(emptySchedule()))
}
