/** The ways into the CRM: the tiles of its dashboard, and the side menu of the "crm" edition. */
import type { StateParams } from '../common/navigation/screenRouter'
import type { StateName } from '../core/screenStates'
import type { CrmService } from './crmService'

export interface CrmEntry {
  label: string
  icon: string
  /** A key of one of the tables below, or the name of a screen. */
  key: string
  /** The other editions have it on their home screen, or not at all. */
  isOnlyInCrmEdition?: boolean
}

export const CRM_ENTRIES: CrmEntry[] = [
  { label: 'Customers', icon: 'person', key: 'app.customers', isOnlyInCrmEdition: true },
  { label: 'Employees', icon: 'badge', key: 'promoEmployees', isOnlyInCrmEdition: true },
  { label: 'Visit', icon: 'shopping_bag', key: 'app.visit', isOnlyInCrmEdition: true },
  { label: 'FeedBack', icon: 'description', key: 'app.feedback-main' },
  { label: 'FeedBack Campaign', icon: 'chat_bubble', key: 'feedbackCmp' },
  { label: 'Birthday', icon: 'cake', key: 'birthday' },
  { label: 'Anniversary', icon: 'card_giftcard', key: 'anniversary' },
  { label: 'Bring Back Customer', icon: 'handshake', key: 'bbc' },
  { label: 'Advanced Campaign', icon: 'mail', key: 'app.campaign' },
  { label: 'All Campaigns', icon: 'event_available', key: 'campaigns' },
  { label: 'Schedule', icon: 'schedule', key: 'schedule' },
  { label: 'Deactivate Schedule', icon: 'event_busy', key: 'app.allSchedule' },
  { label: 'Auto Wisher', icon: 'notifications', key: 'wisher' },
  { label: 'Deactivate Wisher', icon: 'notifications_off', key: 'app.allWisher' },
  { label: 'Templates', icon: 'newspaper', key: 'app.crmTemplates' },
  { label: 'Pending Templates', icon: 'newspaper', key: 'app.pendingTemplates' },
  { label: 'DND Numbers', icon: 'block', key: 'app.allDNDCustomer' },
  { label: 'Settings', icon: 'settings', key: 'app.storeConfig', isOnlyInCrmEdition: true }
]

export const CAMPAIGN_MODES: Record<string, (crm: CrmService) => void> = {
  birthday: crm => crm.setBirthdayCmp(true),
  anniversary: crm => crm.setAnniversaryCmp(true),
  bbc: crm => crm.setBbcCmp(true),
  'app.campaign': crm => crm.init(),
  campaigns: crm => crm.setIsCampaigns(true),
  schedule: crm => crm.setScheduleCmp(true),
  wisher: crm => crm.setWisherCmp(true),
  feedbackCmp: crm => crm.setFeedbackCmp(true)
}

/** Opened from the CRM, these come back to its dashboard. */
export const SCREENS_BESIDE_CRM: Record<string, { state: StateName; parameters: StateParams }> = {
  'app.storeConfig': { state: 'app.storeConfig', parameters: { from: 'app.promo' } },
  'app.customers': { state: 'app.customers', parameters: { from: 'app.promo' } },
  promoEmployees: { state: 'app.employees', parameters: { from: 'app.promo' } }
}
