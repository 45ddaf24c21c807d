/*
 * Settles the pending campaigns whose time has come: marks the recipients, then the campaign
 * itself, and puts it back into the main database.
 */
import type { Campaign } from '../../src/crm/crmRecords'
import type { CustomerDocument } from '../documents'
import type { CallContext } from '../restCalls'

/** No SMS leaves this server: the campaigns only get the marks that sending would give them. */
export async function sendDueCampaigns({ maindb }: CallContext, now: number): Promise<void> {
  const campaigns = await maindb.list<Campaign>('cmp')
  // A time that does not parse gives NaN, which is never due.
  const due = campaigns.filter(({ status, eventDateTime }) => status === 'pending' && Number(eventDateTime) <= now)
  if (due.length === 0) return
  const customers = await maindb.list<CustomerDocument>('customer')
  const reachable = new Set(customers.filter(({ phone_number }) => phone_number).map(({ _id }) => _id))
  for (const campaign of due) {
    for (const recipient of campaign.customers)
      recipient.smsStatus = reachable.has(recipient._id) ? 'completed' : 'failed'
    // One reachable recipient is enough: with one phone number among three customers the campaign
    // is completed.
    campaign.status = campaign.customers.some(({ _id }) => reachable.has(_id)) ? 'completed' : 'failed'
    maindb.put(campaign)
  }
}
