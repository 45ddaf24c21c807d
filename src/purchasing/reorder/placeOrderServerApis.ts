/** The senders of mail and text messages on the device's own host. They are no part of the store server. */
import type { Services } from '../../core/services'
import type { HttpFailure, HttpReply } from '../../platform/httpClient'

export interface MailRequest {
  Content: string
  /** The recipient. */
  emailid?: string
  /** The shop's mailbox, and its password. */
  email?: string
  email_password?: string
}

export interface PlaceOrderServerApis {
  sendEmailApi(mail: MailRequest): Promise<HttpReply>
  /** @unused */
  sendSmsApi(sms: { number: string; message: string }): Promise<HttpReply>
}

export function placeOrderServerApis({ APPCONFIG, httpClient }: Services): PlaceOrderServerApis {
  async function send(path: string, params: object): Promise<HttpReply> {
    try {
      return await httpClient.get(APPCONFIG.mailSenderRoot + path, { params, withCredentials: false })
    } catch (failure) {
      // The failure holds the address, and that the password: only its status goes on.
      throw `Error While calling ${path}ApiError(HTTP status${(failure as HttpFailure).response?.status ?? 0})`
    }
  }

  return { sendEmailApi: mail => send('sendEmail', mail), sendSmsApi: sms => send('sendSms', sms) }
}
