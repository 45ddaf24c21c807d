/** The campaign screen: a wizard of timing, customers and message, or the list of campaigns. */
import { onScopeDispose, watch } from 'vue'
import type { Services } from '../../core/services'
import { changesOf } from '../../common/asText'
import { installCrmKit, type CrmKit } from '../crmKit'
import { installCustomerChoice, type CustomerChoice } from '../customerChoice'
import { installCampaignList, type CampaignListKit } from './campaignList'
import { MODES, type Mode, type ModeRow } from './campaignModes'
import { installDateRanges, type DateRangeKit } from './dateRanges'
import { installMessage, type MessageKit } from './message'
import { installRecipients, type RecipientsKit } from './recipients'
import { installTiming, type TimingKit } from './timing'

export interface CampaignScreen
  extends CrmKit, CustomerChoice, RecipientsKit, DateRangeKit, TimingKit, MessageKit, CampaignListKit {
  mode: Mode
  title: string
  step: number
  /** The wizard is on show, not the list. */
  create: boolean
  /** A stored campaign is being edited. */
  update: boolean
  /** Days and months are counted from it. */
  readonly referenceDay: Date
  /** Begins anew, in the mode that `crmService` holds. */
  init(): void
}

export function promoCntrlr(screen: CampaignScreen, services: Services): void {
  const { crmService, customerDataSvc } = services
  const noteDay = () => Object.assign(screen, { referenceDay: new Date() })
  noteDay()
  let chooseOfToday: (() => Promise<void>) | undefined
  installCrmKit(screen, services)
  installCustomerChoice(screen, services)
  installRecipients(screen)
  installDateRanges(screen, services)
  installTiming(screen)
  installMessage(screen, services)
  installCampaignList(screen, services)

  /** Without a type, the dates of the filter keep nobody out. */
  const planned = changesOf(() => {
    const { campaign, schedule, filter, chosenIds } = screen
    const offered = MODES[screen.mode].dayList ? screen.customersList : screen.everybody()
    const leftOut = offered.flatMap(({ _id }) => (chosenIds.has(_id) ? [] : _id))
    return [campaign, schedule, filter.cusName, filter.gender, filter.type, leftOut]
  })

  function changeView({ name, templateType }: NonNullable<ModeRow['dayList']>): void {
    const dayList = () => customerDataSvc.getFilteredCampeignCustomersList()[name]
    screen.offer(dayList)
    screen.chooseTemplateOf(templateType)
    // On a new day the lists are filled again first.
    chooseOfToday = () =>
      customerDataSvc.doFilterAndGetCampeignCustomersList().then(() => screen.chooseAllOf(dayList), screen.handleError)
    void chooseOfToday()
  }

  screen.init = () => {
    screen.mode = crmService.getMode() ?? 'newCampaign'
    const { title, steps, dayList } = MODES[screen.mode]
    screen.update = false
    screen.clearSchedule()
    screen.clearCmpFilter()
    screen.clearFilter()
    screen.clearDateRange()
    Object.assign(screen, { title, step: steps[0], create: screen.mode !== 'isCampaigns' })
    if (screen.mode === 'wisherCmp') Object.assign(screen.schedule, { onType: 'true', repeat: 'false', period: 'week' })
    if (dayList) changeView(dayList)
    planned.note()
  }
  // A stored campaign has just been opened, or closed.
  watch(() => screen.update, planned.note, { flush: 'sync' })
  screen.keepUnsaved(planned.isChanged)

  // Whoever comes in the morning to a page of yesterday must not greet yesterday's people.
  watch(services.today, () => {
    noteDay()
    void chooseOfToday?.()
  })
  crmService.setInitFunctions({ init: screen.init })
  onScopeDispose(() => crmService.forgetInitFunctions(screen.init))
  screen.init()
  void screen.readCustomers().then(() => screen.chooseAllOf(screen.everybody))
}
