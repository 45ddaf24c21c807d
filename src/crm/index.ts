import type { ServicesOf } from '../core/services'
import { autoReporter } from './autoReporter'
import { promoCntrlr } from './campaign/promoCntrlr'
import { campaignServerApis } from './campaignServerApis'
import { campaignSvc } from './campaignSvc'
import { crmDashboardCntrlr } from './crmDashboardCntrlr'
import { crmService } from './crmService'
import { FeedbackCntrlr } from './feedback/FeedbackCntrlr'
import { feedBackSvc } from './feedback/feedBackSvc'
import { allDNDCntrlr } from './lists/allDNDCntrlr'
import { allScheduleCntrlr, allWisherCntrlr } from './lists/switchLists'
import { loyaltyCntrlr } from './loyalty/loyaltyCntrlr'
import { loyaltyDataSvc } from './loyalty/loyaltyDataSvc'
import { loyaltyServerApis } from './loyalty/loyaltyServerApis'
import { crmTemplatesCntrlr } from './messageTemplates/crmTemplatesCntrlr'
import { newCrmTemplateCntrls } from './messageTemplates/newCrmTemplateCntrls'
import { visitsCntrlr } from './visitsCntrlr'

export const services = { campaignServerApis, campaignSvc, crmService, feedBackSvc, loyaltyDataSvc, loyaltyServerApis }

export const controllers = {
  allDNDCntrlr,
  allScheduleCntrlr,
  allWisherCntrlr,
  autoReporter,
  crmDashboardCntrlr,
  crmTemplatesCntrlr,
  FeedbackCntrlr,
  loyaltyCntrlr,
  newCrmTemplateCntrls,
  promoCntrlr,
  visitsCntrlr
}

declare module '../core/services' {
  interface Services extends ServicesOf<typeof services> {}
}
