/**
 * The CRM's documents in memory, fed by replication. The lists are read-only: screens edit and send
 * copies. Reading one in a template or computed follows its changes.
 */
import type { Services } from '../core/services'
import type { Campaign, DndList, ReportSchedule, Schedule, SmsTemplate, Visit, Wisher } from './crmRecords'

export interface CampaignSvc {
  getAllCampaigns(): readonly Campaign[]
  /** The approved templates. */
  getCrmTemplates(): readonly SmsTemplate[]
  /** Those that wait for approval. An id may stand in both lists. */
  getPmTemplates(): readonly SmsTemplate[]
  getCrmTemplateByDocId(id: string, bIsPending: boolean): SmsTemplate | undefined
  getAllVisits(): readonly Visit[]
  getCrmScheduleArr(): readonly Schedule[]
  getCrmWisherArr(): readonly Wisher[]
  getCrmDNDArr(): readonly DndList[]
  getAutoReporterArr(): readonly ReportSchedule[]
  getCustomerTags(): readonly string[] | undefined
}

export function campaignSvc(services: Services): CampaignSvc {
  const { initCollection2 } = services.pouchChangesEventHelper
  const crmTemplatesCollection = initCollection2<SmsTemplate>('ct')
  const pnTemplatesCollection = initCollection2<SmsTemplate>('ct', { database: 'licencedb' })
  const campaignCollection = initCollection2<Campaign>('cmp')
  const visitsCollection = initCollection2<Visit>('visit')
  const crmScheduleCollection = initCollection2<Schedule>('schedule')
  const crmWisherCollection = initCollection2<Wisher>('wisher')
  const crmDNDCollection = initCollection2<DndList>('senderId')
  const autoReporterArr = initCollection2<ReportSchedule>('autoreporter')

  return {
    getAllCampaigns: () => campaignCollection.list,
    getCrmTemplates: () => crmTemplatesCollection.list,
    getPmTemplates: () => pnTemplatesCollection.list,
    getCrmTemplateByDocId: (id, bIsPending) =>
      (bIsPending ? pnTemplatesCollection : crmTemplatesCollection).list.find(({ _id }) => _id === id),
    getAllVisits: () => visitsCollection.list,
    getCrmScheduleArr: () => crmScheduleCollection.list,
    getCrmWisherArr: () => crmWisherCollection.list,
    getCrmDNDArr: () => crmDNDCollection.list,
    getAutoReporterArr: () => autoReporterArr.list,
    // Kept with the customers, whose form needs them too.
    getCustomerTags: () => services.customerDataSvc.getCustomerTags()
  }
}
