/*
 * Checks the support screen with phone programs that only write down what they are asked to do.
 * The notes in `used` keep the order of the calls, so one comparison covers both the choice of
 * program and the turn of the numbers.
 */
import { reactive } from 'vue'
import { expect, it } from 'vitest'
import { createTestServices } from '../../test/harness/testServices'
import { supportCntlr, type SupportScreen } from './supportCntlr'

function openScreen() {
  const used: string[] = []
  const phonePrograms = {
    call: (number: string) => void used.push(`call ${number}`),
    writeSms: (number: string, text: string) => void used.push(`sms ${number} ${text}`),
    writeEmail: ({ subject, text }: { subject: string; text: string }) => void used.push(`${subject}: ${text}`)
  }
  const services = createTestServices({ phonePrograms })
  services.APPCONFIG.supportNos = { technical: ['1', '2', '3'], training: ['4'], others: ['5'] }
  // Both visits share one configuration, so the second would start at 2 if calling had turned the
  // configured list instead of the screen's copy.
  const visit = () => {
    const screen = reactive({} as SupportScreen)
    supportCntlr(screen, services)
    return screen
  }
  return { used, visit }
}

it('calls the numbers of one kind in turn, from the first again at each visit', () => {
  const { used, visit } = openScreen()
  const screen = visit()
  for (let press = 0; press < 4; press++) screen.callSupport('technical')
  screen.callSupport('training')
  visit().callSupport('technical')
  expect(used).toEqual(['call 1', 'call 2', 'call 3', 'call 1', 'call 4', 'call 1'])
})

it('sends the text the way that was chosen, to the technical number that is next', () => {
  const { used, visit } = openScreen()
  const screen = visit()
  screen.callSupport('technical')
  screen.sendSupportMsg('Help!')
  screen.setMsgType('Email')
  screen.sendSupportMsg('Please')
  screen.setMsgType('Both')
  screen.sendSupportMsg('Now')
  // Drops the 'call 1' that moved number 1 to the end and made 2 the next.
  expect(used.slice(1)).toEqual([
    'sms 2 Help!',
    'Quorvane Support Help: Please',
    'sms 2 Now',
    'Quorvane Support Help: Now'
  ])
})
