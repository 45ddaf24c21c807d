/** Message templates wait in the licence database until they are approved, and then stand in the main one. */
import type { z } from 'zod'
import type { SmsTemplate } from '../../src/crm/crmRecords'
import type { CallContext } from '../restCalls'
import type { Mailing, template } from './crmInput'
import { existingEntry, findEntry } from './entries'

export async function saveTemplate(context: CallContext, sent: z.output<typeof template>): Promise<{ _id: string }> {
  const { _id = '', name, templates } = sent
  if (sent.deleted || sent._deleted) {
    const home = sent.iPendingCount === undefined ? context.licencedb : context.maindb
    home.remove((await existingEntry(home, 'ct', _id))._id)
    // A change that is waiting would bring the template back when it is approved.
    context.licencedb.remove(_id)
    return { _id }
  }
  if (_id && !(await findEntry(context.licencedb, 'ct', _id))) await existingEntry(context.maindb, 'ct', _id)
  const waiting: SmsTemplate = { _id: _id || (await newId(context)), name, templates }
  context.licencedb.put(waiting)
  return { _id: waiting._id }
}

/** The message joins its type, with the changes that are waiting already. */
export async function keepAsTemplate(context: CallContext, mailing: Mailing): Promise<void> {
  const { message, templateType, templateTypeName } = mailing
  const name = templateType?.name ?? (templateTypeName?.trim() || 'Custom')
  const known = [
    ...(await context.licencedb.list<SmsTemplate>('ct')),
    ...(await context.maindb.list<SmsTemplate>('ct'))
  ]
  const type = known.find(one => (templateType?._id ? one._id === templateType._id : one.name === name))
  const kept = type?.templates ?? []
  if (kept.some(entry => entry.message === message)) return
  await saveTemplate(context, { _id: type?._id, name: type?.name ?? name, templates: [...kept, { message }] })
}

export async function approveTemplates({ licencedb, maindb }: CallContext): Promise<void> {
  for (const waiting of await licencedb.list<SmsTemplate>('ct')) {
    const templates = waiting.templates.map(entry => ({ ...entry, bApproved: true }))
    const approved: SmsTemplate = { ...waiting, templates, iPendingCount: 0 }
    maindb.put(approved)
    licencedb.remove(waiting._id)
  }
}

/** A template keeps its id when it moves, so the number must be free in both databases. */
async function newId({ licencedb, maindb }: CallContext): Promise<string> {
  return `ct_${Math.max(await licencedb.nextNumber('ct'), await maindb.nextNumber('ct'))}`
}
