/** Greets a new customer, where the shop wants that. */
import type { Services } from '../../core/services'
import type { CustomerKit } from '../customerControllerCommonSvc'
import type { SavedCustomer } from '../customersServerApis'

const SHORTEST_NUMBER = 10

export async function sendWelcomeSms(
  screen: CustomerKit,
  services: Services,
  phoneNumber = '',
  customer: SavedCustomer['data'] = {}
): Promise<void> {
  const { appState, COMMONFUNC, commonServerApis } = services
  const {
    value: isOn,
    smsAfterAddingCustomer,
    smsMessageAfterAddingCustomer: template,
    alwaysAsk
  } = appState.mergedConfigurationsData?.enableSMS ?? {}
  if (phoneNumber.length < SHORTEST_NUMBER || !isOn || !smsAfterAddingCustomer || !template) return

  // The common texts fill each word once; a welcome may name the customer and the shop again.
  const Msg = COMMONFUNC.getSMS(template, customer)
    .replaceAll('CUSTOMER', customer.name ?? '')
    .replaceAll('COMPANY', appState.ConfigurationsData?.ownersInfo?.company ?? '')

  async function send(): Promise<void> {
    const request = { To: phoneNumber, Msg, Type: 'TRANS', type: 'customers', Multiple: false, bWelcome: true } as const
    // The sale to this customer has gone on meanwhile: nobody is to be stopped there because of a greeting.
    const reply = await commonServerApis.sendSMS(request).catch(() => undefined)
    if (reply?.data.msg === 'Success') screen.showAlertPopup('Success', 'Welcome SMS sent to customer.')
  }

  if (alwaysAsk) screen.confirmPopup('Do you want to send welcome message ?', 'Confirm', send)
  else await send()
}
