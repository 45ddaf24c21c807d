/** The order goes to the supplier: by text message, by e-mail, or both ways. */
import { hasOnlyTouch } from '../../common/focus/hasOnlyTouch'
import type { Services } from '../../core/services'
import type { OrderItemsScreen } from './OrderItemsCntrlr'
import { isZero, orderList, orderMessage } from './orderList'

export interface SendOrderKit {
  sendMailandMsg(): Promise<void>
  sendEmailOrder(): Promise<void>
  sendMsgOrder(): Promise<void>
}

const ZERO_WARNING = {
  title: 'Warning',
  text: 'Some Items are having order quantity zero, Do you want to edit?',
  buttons: [{ text: 'NO THANKS' }, { text: 'YES EDIT', isPositive: true }]
}

const ONLY_PHONES = 'Text messages can be sent from phones only.'

/** The order travels in an address, and many servers take none that is longer. */
const SAFE_LENGTH = 8000
const TOO_LONG = ' It may be too long for the mail sender: delete some of its items, and order them next.'

export function installSendOrder(screen: OrderItemsScreen, services: Services): void {
  const { appState, navHandler, phonePrograms, placeOrderServerApis, popups, screenRouter } = services
  const list = orderList(appState)
  /** A PC has no program for them, and its browser does not say so. */
  const canWriteSms = () => appState.clientType !== 'DeskTopApp' && hasOnlyTouch()

  /** Refuses an order of nothing or to nobody, and asks about rows without a quantity. */
  async function mayGoOut(recipient: string | undefined, lacking: string): Promise<boolean> {
    if (list.rows().every(isZero)) throw 'Please enter an order quantity for at least one item.'
    if (!screen.orderSupplier().supplier_id) throw 'Please add the supplier who is to get this order.'
    if (!recipient) throw lacking
    return !list.rows().some(isZero) || (await popups.show(ZERO_WARNING)) === 'NO THANKS'
  }

  const sendSms = (number: string) => phonePrograms.writeSms(number, orderMessage(list.rows()))

  async function sendEmail(emailid?: string): Promise<void> {
    const { email, emailPassword: email_password } = appState.ConfigurationsData?.ownersInfo ?? {}
    const Content = orderMessage(list.rows())
    try {
      await placeOrderServerApis.sendEmailApi({ Content, emailid, email, email_password })
    } catch (error) {
      const advice = encodeURIComponent(Content).length > SAFE_LENGTH ? TOO_LONG : ''
      // Given as parts: a single text that ends in "status0" would be shown as "Server is not Connected".
      return screen.showErrorPopUp([String(error), '\nThe e-mail was not sent; the list stays as it is.', advice])
    }
    list.clear()
    screen.showAlertPopup('Success', 'Your order is successfully placed')
  }

  const members: SendOrderKit = {
    sendMailandMsg: () =>
      screen.runAlone(async () => {
        const { supplier_email: address, supplier_phone } = screen.orderSupplier()
        const number = canWriteSms() ? supplier_phone : undefined
        const lacking = canWriteSms() ? ' or phone number to send to.' : `. ${ONLY_PHONES}`
        if (!(await mayGoOut(number || address, `This supplier has no e-mail address${lacking}`))) return
        if (number) sendSms(number)
        if (address) return sendEmail(address)
        list.clear()
        screen.showAlertPopup('Message', 'This supplier has no e-mail address. Send the order from your messaging app.')
      }),
    sendEmailOrder: () =>
      screen.runAlone(async () => {
        const address = screen.orderSupplier().supplier_email
        if (await mayGoOut(address, 'This supplier has no e-mail address.')) await sendEmail(address)
      }),
    sendMsgOrder: () =>
      screen.runAlone(async () => {
        const wasAsked = list.rows().some(isZero)
        const number = screen.orderSupplier().supplier_phone
        if (!(await mayGoOut(number, 'This supplier has no phone number.'))) return
        if (number && canWriteSms()) {
          sendSms(number)
          list.clear()
        } else screen.showErrorPopUp(`Nothing was sent, and the list stays as it is. ${ONLY_PHONES}`)
        if (!wasAsked && screenRouter.canOpen('app.sales')) navHandler.push('app.sales')
      })
  }
  Object.assign(screen, members)
}
