/** The campaigns sent and planned; those that still wait can be edited and deleted. */
import { computed, shallowRef } from 'vue'
import type { Services } from '../../core/services'
import { overPresent } from '../../store-link/databases/presentData'
import type { Campaign, Mailing } from '../crmRecords'
import { endOfDay, startOfDay } from '../../common/numbers/dates'
import { isWithin } from '../days'
import { matching } from '../fieldSearch'
import { MESSAGE_STEP } from './campaignModes'
import type { CampaignScreen } from './promoCntrlr'

const ROWS_A_LOAD = 20

interface CampaignFilter {
  tag?: string
  status: string
  /** The name of a template type. */
  type: string
  from?: Date
  to?: Date
}

export interface CampaignListKit {
  cmpFilter: CampaignFilter
  /** Filtered and searched, the latest first. */
  readonly campaigns: readonly Campaign[]
  maxCmpLoadLength: number
  loadMore(): void
  applyCmpFilter(): void
  clearCmpFilter(): void
  campaignDetails(campaign: Campaign): Promise<void>
  updateCampaign(): Promise<void>
  cancel(): void
  deleteCampaign(campaign: Campaign): Promise<void>
}

export function installCampaignList(screen: CampaignScreen, services: Services): void {
  const { campaignServerApis, campaignSvc } = services
  /** "Submit" settles which campaigns are listed; their rows still show what is stored. */
  const submittedIds = shallowRef<Set<string>>()
  const campaigns = computed(() => {
    const listed = campaignSvc.getAllCampaigns().filter(({ _id }) => submittedIds.value?.has(_id) ?? true)
    return matching(listed, screen.cmpFilter.tag).sort((one, other) => timeOf(other) - timeOf(one))
  })

  async function offerCustomersOf({ customers }: Campaign): Promise<boolean> {
    const ids = new Set(customers.map(({ _id }) => _id))
    const known = () => screen.customersListTemp.filter(({ _id }) => ids.has(_id))
    // Some may be newer than this screen's list, and must not drop out of the campaign.
    if (known().length < ids.size && !(await screen.readCustomers())) return false
    // What was searched for in the last one would hide them.
    screen.clearFilter()
    screen.offer(known)
    return true
  }

  let opened: Mailing | undefined

  const members: Omit<CampaignListKit, 'campaigns'> = {
    cmpFilter: { status: '', type: '' },
    maxCmpLoadLength: ROWS_A_LOAD,
    loadMore: () => void (screen.maxCmpLoadLength += ROWS_A_LOAD),
    applyCmpFilter() {
      const passing = campaignSvc.getAllCampaigns().filter(campaign => passes(campaign, screen.cmpFilter))
      submittedIds.value = new Set(passing.map(({ _id }) => _id))
    },
    clearCmpFilter() {
      submittedIds.value = undefined
      screen.cmpFilter = { status: '', type: '' }
    },
    campaignDetails: stored =>
      screen.runAlone(async () => {
        if (!(await offerCustomersOf(stored))) return
        const { customers: _customers, eventDateTime: _time, ...fields } = stored
        screen.campaign = { ...fields, ...plannedTime(stored) }
        Object.assign(screen, { step: MESSAGE_STEP, create: true, update: true })
        opened = screen.recipients.length ? screen.prepareCampaign() : undefined
      }),
    async updateCampaign() {
      const edited = screen.prepareCampaign()
      if (!edited) return
      const stored = { id: (edited as Campaign)._id, formOf }
      await screen.send({
        call: async () => campaignServerApis.updateCampaignApi(await overPresent(services, stored, opened, edited)),
        accepted() {
          screen.cancel()
          screen.showPopUp('Campaign updated!', 'Success')
        }
      })
    },
    cancel() {
      screen.clearCampaign()
      Object.assign(screen, { create: false, update: false })
    },
    deleteCampaign: campaign =>
      screen.send({
        call: () => campaignServerApis.deleteCampaignApi(campaign),
        accepted: () => screen.showPopUp('Campaign deleted!', 'Success')
      })
  }
  Object.assign(screen, members, { campaigns })
}

const timeOf = ({ eventDateTime }: Campaign) => Number(eventDateTime) || 0

const formOf = (stored: Campaign): Mailing => ({ ...stored, ...plannedTime(stored) })

const plannedTime = (stored: Campaign) =>
  stored.eventDateTime ? { event_sheduled: '1', eventDateTime: new Date(timeOf(stored)) } : {}

function passes(campaign: Campaign, { type, status, from, to }: CampaignFilter): boolean {
  if (type && campaign.templateType?.name !== type) return false
  if (status && campaign.status !== status) return false
  return !from || !to || !campaign.eventDateTime || isWithin(timeOf(campaign), startOfDay(from), endOfDay(to))
}
