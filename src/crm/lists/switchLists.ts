/** The lists of schedules and of wishers, where each is switched off and on again. */
import type { Services } from '../../core/services'
import { installCrmKit, switchEntry, type CrmKit } from '../crmKit'
import type { Schedule, Wisher } from '../crmRecords'
import { installRowLimit, type RowLimit } from './rowLimit'

export interface SwitchListScreen<Entry> extends CrmKit, RowLimit {
  entries(): readonly Entry[]
  changeStatus(entry: Entry): Promise<void>
}

export function allScheduleCntrlr(screen: SwitchListScreen<Schedule>, services: Services): void {
  fill(screen, services, services.campaignSvc.getCrmScheduleArr, services.campaignServerApis.updateScheduleApi)
}

export function allWisherCntrlr(screen: SwitchListScreen<Wisher>, services: Services): void {
  fill(screen, services, services.campaignSvc.getCrmWisherArr, services.campaignServerApis.wisherApi)
}

function fill<Entry extends Schedule | Wisher>(
  screen: SwitchListScreen<Entry>,
  services: Services,
  list: () => readonly Entry[],
  post: (entry: Entry) => Promise<unknown>
): void {
  installCrmKit(screen, services)
  installRowLimit(screen)
  screen.entries = list
  screen.changeStatus = entry => switchEntry(screen, entry, list, post)
}
