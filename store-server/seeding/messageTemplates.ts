import type { SmsTemplate } from '../../src/crm/crmRecords'

const approved = (number: number, name: string, ...messages: string[]): SmsTemplate => ({
  _id: `ct_${number}`,
  name,
  templates: messages.map(message => ({ message })),
  iPendingCount: 0
})

/** The four types that no client may create; the owner only changes their messages. */
export const messageTemplates = [
  approved(
    1,
    'Birthday',
    'Happy birthday, CUSTOMER! Come and celebrate it with us this week.',
    'Dear CUSTOMER, all of us wish you a wonderful birthday.'
  ),
  approved(2, 'Anniversary', 'Happy anniversary, CUSTOMER! We wish you both a lovely day.'),
  approved(3, 'BBC', 'We miss you, CUSTOMER! Come by again soon.'),
  approved(4, 'Custom', 'Dear CUSTOMER, we have something new for you. Come and see!')
]
