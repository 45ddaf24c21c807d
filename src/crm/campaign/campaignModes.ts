/** What the campaign screen is in each of its modes. */
import type { CampeignCustomersList } from '../../customers/campaignDayLists'
import type { CampaignMode } from '../crmService'

export type Mode = CampaignMode | 'newCampaign'

export const TIMING_STEP = 0
export const CUSTOMERS_STEP = 1
export const MESSAGE_STEP = 2

export interface ModeRow {
  title: string
  /** In the order in which they are gone through. */
  steps: number[]
  /** The modes that bring their customers and their template with them. */
  dayList?: { name: keyof CampeignCustomersList; templateType: string }
}

export const MODES: Record<Mode, ModeRow> = {
  birthdayCmp: {
    title: 'Birthdays',
    steps: [MESSAGE_STEP],
    dayList: { name: 'birthDayList', templateType: 'Birthday' }
  },
  anniversaryCmp: {
    title: 'Anniversarys',
    steps: [MESSAGE_STEP],
    dayList: { name: 'anniversaryList', templateType: 'Anniversary' }
  },
  bbcCmp: {
    title: 'Bring back customers',
    steps: [MESSAGE_STEP],
    dayList: { name: 'bringBackCustomers', templateType: 'BBC' }
  },
  isCampaigns: { title: 'All Campaigns', steps: [CUSTOMERS_STEP, MESSAGE_STEP] },
  scheduleCmp: { title: 'Schedule Campaign', steps: [TIMING_STEP, CUSTOMERS_STEP, MESSAGE_STEP] },
  feedbackCmp: { title: 'Feedback Campaign', steps: [CUSTOMERS_STEP, MESSAGE_STEP] },
  wisherCmp: { title: 'Auto Wisher', steps: [TIMING_STEP, MESSAGE_STEP] },
  newCampaign: { title: 'Create campaign', steps: [CUSTOMERS_STEP, MESSAGE_STEP] }
}
