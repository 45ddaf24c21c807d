/** A one-time password, sent to the phone number in the form, shows that the number is the customer's. */
import type { Services } from '../../core/services'
import { errorOfBody, type FailedReply } from '../../common/restClient'
import type { ModalView } from '../../common/overlays/modalViews'
import type { CustomerKit } from '../customerControllerCommonSvc'
import type { CustomerRecord } from '../customerRecords'
import type { OtpRequest } from '../customersServerApis'

export interface CustomerOtp {
  phone: string
  /** As typed: it may begin with a zero. */
  otp: string
  otpSent?: boolean
  otpVerified?: boolean
  otpIncorrect?: boolean
  /** Why the store server did not do what it was asked for. */
  smsErrMsg?: string
}

export interface CustomerOtpKit {
  /** The dialog on show, or the last one. */
  customerOtp?: CustomerOtp
  canGetOtp(): boolean
  /** Sends a code and opens the dialog for it. */
  openModalCustOtp(): void
  reSendCustomerOtp(): Promise<void>
  verifyCustomerOtp(): Promise<void>
  closeModalCustOtp(): void
  /** True when the number was verified now, or earlier and has not been changed since. */
  isPhoneVerified(customer: CustomerRecord): boolean
}

const SHORTEST_NUMBER = 10
const SUCCESS_SHOWN_MS = 2000

export function installCustomerOtp(screen: CustomerKit, services: Services): void {
  const { customerDataSvc, customersServerApis, modalViews } = services
  const verified = new WeakMap<CustomerRecord, string>()
  let modal: ModalView | undefined

  /** True when the store server did what it was asked for. */
  async function ask(dialog: CustomerOtp, request: OtpRequest): Promise<boolean | undefined> {
    try {
      const { data } = await customersServerApis.sendCustomerOtp(request)
      dialog.smsErrMsg = data.status ? '' : data.msg
      return data.status
    } catch (error) {
      screen.handleError(errorOfBody(error as FailedReply))
    }
  }

  const sendCode = (way: 'sendOtp' | 'reSendOtp') =>
    screen.runAlone(async () => {
      const dialog = screen.customerOtp!
      const isSent = await ask(dialog, { To: dialog.phone, for: way })
      dialog.otpSent ||= isSent
    })

  async function verifyCode(): Promise<void> {
    const dialog = screen.customerOtp!
    const customer = screen.ElementStruct!
    const isRight = await ask(dialog, { otpCode: dialog.otp, for: 'verifyOtp' })
    if (isRight === undefined) return
    Object.assign(dialog, { otpVerified: isRight, otpIncorrect: !isRight })
    if (!isRight) return
    verified.set(customer, dialog.phone)
    setTimeout(() => dialog === screen.customerOtp && screen.closeModalCustOtp(), SUCCESS_SHOWN_MS)
  }

  const members: CustomerOtpKit = {
    canGetOtp() {
      const { length } = String(screen.ElementStruct?.phone_number ?? '')
      return length >= SHORTEST_NUMBER && length <= screen.phoneNoRestrictLim && !screen.numberExistMessage
    },
    openModalCustOtp() {
      screen.customerOtp = { phone: screen.ElementStruct?.phone_number ?? '', otp: '' }
      modal = modalViews.create('Customers/customer-otp', screen)
      modal.show()
      void sendCode('sendOtp')
    },
    reSendCustomerOtp: () => sendCode('reSendOtp'),
    verifyCustomerOtp: () => screen.runAlone(verifyCode),
    closeModalCustOtp: () => modal?.remove(),
    isPhoneVerified(customer) {
      if (verified.has(customer) && verified.get(customer) === customer.phone_number) return true
      const stored = customer.person_id ? customerDataSvc.getCustomerById(customer.person_id) : undefined
      return Boolean(stored?.otpVerified && stored.phone_number === customer.phone_number)
    }
  }
  Object.assign(screen, members)
}
