/** What the home, the menus and the result screen need, on the device and in the remote view alike. */
import type { ListedName } from '../../bills/saleEditHost'
import type { CommonValidationKit } from '../../common/screenKit'
import type { ModalView } from '../../common/overlays/modalViews'
import type { StateName } from '../../core/screenStates'
import type { Services } from '../../core/services'
import { datePresets, type DatePreset } from '../../transactions/datePresets'
import { FLAGS, MENUS, reportOfKey, type Flag, type Menu, type Report } from '../table/reportTable'
import type { ShownReport } from './shownReport'

export interface Entry {
  text: string
  icon?: string
  open(): unknown
}

export interface ReportPages extends CommonValidationKit, Record<Flag, boolean> {
  /** Of the home, or of the menu that this screen is or belongs to. */
  menuTitle: string
  entries: Entry[]
  /** Leads from a result screen without a result to its menu. */
  openMenu(): void

  readonly report?: ShownReport
  /** While a report is worked out: how far it is, in percent. */
  progress?: number
  /** The second part of the table is on show. */
  showFull: boolean
  showFullTab(isSecond: boolean): void

  reportInputModal: ModalView
  whichReport?: string
  DateRange: DatePreset[]
  customersList: readonly ListedName[]
  EmployeeList: readonly ListedName[]
  openReportInputModal(key: string): void
  closeReportInputModal(): void
}

interface Side {
  /** Which of the two names of a screen is meant. */
  state: 'state' | 'remoteState'
  parameterTemplate: string
  /** Nothing for a report that the menu doesn't offer. */
  entryOf(report: Report): Entry | undefined
  /** Called before the parameter window shows. */
  prepare?(report: Report): void
}

export function installReportPages(screen: ReportPages, services: Services, side: Side): void {
  const { appState, GOBACK, modalViews, navHandler } = services
  const isHere = (named: Record<Side['state'], StateName>) => named[side.state] === appState.currentState
  const menu = MENUS.find(menu => isHere(menu) || menu.reports.some(isHere))
  const tileOf = (menu: Menu): Entry => ({
    text: menu.title,
    icon: menu.icon,
    open: () => navHandler.push(menu[side.state])
  })
  const setFlags = (set: Flag[]) => FLAGS.forEach(flag => (screen[flag] = set.includes(flag)))

  GOBACK.backButtonHandle()
  setFlags([])
  const members: Partial<ReportPages> = {
    menuTitle: menu?.title ?? 'Reports',
    entries: menu ? menu.reports.flatMap(report => side.entryOf(report) ?? []) : MENUS.map(tileOf),
    openMenu: () => menu && navHandler.popAllAndPush(menu[side.state]),
    showFull: false,
    showFullTab: isSecond => void (screen.showFull = isSecond),

    reportInputModal: modalViews.create(side.parameterTemplate, screen),
    DateRange: datePresets(),
    openReportInputModal(key) {
      const report = reportOfKey(key)
      // A screen may stay open overnight.
      Object.assign(screen, { whichReport: key, DateRange: datePresets() })
      setFlags(report.flags)
      side.prepare?.(report)
      screen.reportInputModal.show()
    },
    closeReportInputModal() {
      screen.reportInputModal.hide()
      setFlags([])
    }
  }
  Object.assign(screen, members)
}
