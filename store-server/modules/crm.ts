import { z } from 'zod'
import type { Campaign, DndList } from '../../src/crm/crmRecords'
import { currentDndList } from '../../src/crm/lists/currentDndList'
import * as input from '../crm/crmInput'
import { existingEntry, saveEntry } from '../crm/entries'
import { keepAsTemplate, saveTemplate } from '../crm/templates'
import * as field from '../fields'
import { refuse } from '../refusal'
import { restCall, type CallContext, type RestCalls } from '../restCalls'

const right = 'crm.view'
/** To each of the shop's customers, if wanted. */
const toMany = { right, takesMuch: true } as const
const AS_NEW = { _id: true, deleted: true } as const

export const crm: RestCalls = {
  'crm/create': restCall({
    verb: 'post',
    ...toMany,
    input: input.campaign.omit(AS_NEW),
    answer: (context, campaign) => saveMailing(context, 'cmp', { ...campaign, status: 'pending' })
  }),

  'crm/update': restCall({
    verb: 'put',
    ...toMany,
    input: input.campaign.omit(AS_NEW).extend(input.storedEntry.shape),
    async answer(context, campaign) {
      await checkWaiting(context, campaign._id)
      return saveMailing(context, 'cmp', { ...campaign, status: 'pending' })
    }
  }),

  'crm/delete': restCall({
    verb: 'delete',
    right,
    input: input.storedEntry,
    async answer(context, { _id }) {
      await checkWaiting(context, _id)
      return saveEntry(context.maindb, 'cmp', { _id, deleted: true })
    }
  }),

  'crm/crmTemplate': restCall({ verb: 'post', right, input: input.template, answer: saveTemplate }),

  'crm/createSchedule': restCall({ verb: 'post', ...toMany, input: input.schedule.omit(AS_NEW), answer: saveSchedule }),

  'crm/updateSchedule': restCall({
    verb: 'post',
    ...toMany,
    input: input.schedule.extend(input.storedEntry.shape),
    answer: saveSchedule
  }),

  'crm/wisher': restCall({
    verb: 'post',
    ...toMany,
    input: input.wisher,
    answer: (context, wisher) => saveMailing(context, 'wisher', wisher)
  }),

  'crm/visit': restCall({
    verb: 'post',
    ...toMany,
    input: input.visit,
    answer: ({ maindb }, visit) => saveEntry(maindb, 'visit', visit)
  }),

  'crm/autoReporter': restCall({
    verb: 'post',
    right,
    input: input.reportSchedule,
    answer: ({ maindb }, schedule) => saveEntry(maindb, 'autoreporter', schedule)
  }),

  'crm/deleteDNDCustomer': restCall({
    verb: 'post',
    right,
    input: z.object({ number: field.filledText('Give the phone number.') }),
    async answer({ maindb }, { number }) {
      const list = currentDndList(await maindb.list<DndList>('senderId'))
      if (!list?.numberArr?.includes(number)) refuse('This number is not on the list.')
      list.numberArr = list.numberArr.filter(listed => listed !== number)
      maindb.put(list)
      return { _id: list._id }
    }
  })
}

async function saveMailing<Sent extends input.Mailing>(context: CallContext, type: string, mailing: Sent) {
  if (mailing.isTemplate && !mailing._id) await keepAsTemplate(context, mailing)
  return saveEntry(context.maindb, type, mailing)
}

function saveSchedule(context: CallContext, schedule: z.output<typeof input.schedule>) {
  input.checkPeriod(Date.parse(schedule.startDate), Date.parse(schedule.endDate))
  return saveMailing(context, 'schedule', schedule)
}

async function checkWaiting({ maindb }: CallContext, id: string): Promise<void> {
  const { status } = await existingEntry<Campaign>(maindb, 'cmp', id)
  if (status !== 'pending') refuse('This campaign has been sent already.')
}
