/** How many SMS the shop has been granted. */
import type { Services } from '../../core/services'
import type { SmsConfig, SmsQuota } from '../../common/commonServerApis'

export interface SmsOffer extends SmsConfig {
  totalTransQuota: number
  totalPromoQuota: number
}

export interface SmsOfferKit {
  /** Nothing until the server has answered. */
  smsOffer?: SmsOffer
}

export async function readSmsOffer(screen: SmsOfferKit, { commonServerApis, loggerSvc }: Services): Promise<void> {
  try {
    const { data } = await commonServerApis.getSMSConfig()
    screen.smsOffer = { ...data, totalTransQuota: sum(data.transQuotaList), totalPromoQuota: sum(data.promoQuotaList) }
  } catch {
    // Nobody is told of this failure: only the window "SMS Status" has no figures then.
    loggerSvc.error('error in geting SMSConfig')
  }
}

const sum = (grants: SmsQuota[] = []) => grants.reduce((total, { count }) => total + count, 0)
