/** The wizard's last step: the message, and sending it as a campaign, a schedule or a wisher. */
import type { Services } from '../../core/services'
import type { StoredDocument } from '../../store-link/databases/storedDocument'
import { creation } from '../crmKit'
import type { Mailing, MessageFields } from '../crmRecords'
import type { CampaignScreen } from './promoCntrlr'

/** The store server puts the survey's address in its place. */
const LINK_MARK = 'URL'
/** Without a type of the wanted name, the third is taken. */
const FALLBACK_TYPE = 2

export interface MessageKit {
  /** While a stored campaign is edited, a copy with all its fields. */
  campaign: MessageFields & { eventDateTime?: Date }
  chooseTemplateOf(typeName: string): void
  templateSelected(): void
  feedbackSelected(): void
  eventScheduledChanged(choice?: string): void
  /** What is to be sent; nothing when no customer is chosen. */
  prepareCampaign(): Mailing | undefined
  clearCampaign(): void
  createCampaign(): Promise<void>
  createSchedule(): Promise<void>
  createWisher(): Promise<void>
}

export function installMessage(screen: CampaignScreen, { campaignServerApis, campaignSvc }: Services): void {
  async function create(
    what: string,
    success: string,
    post: (mailing: Mailing) => Promise<unknown>,
    list: () => readonly (Mailing & StoredDocument)[]
  ): Promise<void> {
    const mailing = screen.prepareCampaign()
    if (!mailing) return
    await screen.send({
      creates: creation(what, list, stored => isSameMailing(stored, mailing)),
      call: () => post(mailing),
      accepted() {
        screen.clearCampaign()
        screen.showPopUp(success, 'Success', screen.goBack)
      }
    })
  }

  const members: MessageKit = {
    campaign: {},
    chooseTemplateOf(typeName) {
      const types = campaignSvc.getCrmTemplates()
      const templateType = types.find(({ name }) => name.toLowerCase() === typeName.toLowerCase())
      const template = (templateType ?? types.at(FALLBACK_TYPE))?.templates?.[0]
      screen.campaign = { isTemplate: false, templateType, template }
      screen.templateSelected()
    },
    templateSelected() {
      const { template, feedbackFormId = '' } = screen.campaign
      const message = template?.message ?? ''
      screen.campaign.message = feedbackFormId === '' ? message : withLinkMark(message)
    },
    feedbackSelected() {
      const { message } = screen.campaign
      screen.campaign.message = message ? withLinkMark(message) : LINK_MARK
    },
    eventScheduledChanged(choice) {
      screen.campaign.event_sheduled = choice
      if (choice === '1') screen.campaign.eventDateTime = new Date()
    },
    prepareCampaign() {
      if (!screen.checkRecipients()) return undefined
      const { eventDateTime, ...fields } = screen.campaign
      const once = { eventDateTime: fields.event_sheduled === '1' ? eventDateTime : new Date() }
      const when = screen.schedule.timeOfDayArr.length > 0 ? screen.schedule : once
      const customers = screen.recipients.map(({ _id }) => ({ _id, smsStatus: 'pending', cAppStatus: 'pending' }))
      return { ...fields, ...when, customers, status: 'pending' }
    },
    clearCampaign() {
      screen.campaign = {}
      screen.uncheckAll()
    },
    createCampaign: () =>
      create(
        'The campaign',
        'New Campaign created!',
        campaignServerApis.createCampaignApi,
        campaignSvc.getAllCampaigns
      ),
    createSchedule: () =>
      create(
        'The schedule',
        'New schedule created!',
        campaignServerApis.createScheduleApi,
        campaignSvc.getCrmScheduleArr
      ),
    createWisher: () =>
      create('The wisher', 'New wisher created!', campaignServerApis.wisherApi, campaignSvc.getCrmWisherArr)
  }
  Object.assign(screen, members)
}

const isSameMailing = (one: Mailing, other: Mailing) =>
  one.message === other.message && one.customers.length === other.customers.length

const withLinkMark = (message: string) => (message.includes(LINK_MARK) ? message : `${message} ${LINK_MARK}`)
