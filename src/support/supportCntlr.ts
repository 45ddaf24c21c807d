/** Help from the maker: by phone, text message or e-mail. Needs no login and no store server. */
import type { SupportNumbers } from '../core/buildConfig'
import type { Services } from '../core/services'

type MessageType = 'SMS' | 'Email' | 'Both'

export interface SupportScreen {
  /** The first number of each list is the next to be called. */
  supportNos: SupportNumbers
  msgType: MessageType
  text: string
  callSupport(kind: keyof SupportNumbers): void
  setMsgType(kind: MessageType): void
  sendSupportMsg(text: string): void
}

export function supportCntlr(screen: SupportScreen, services: Services): void {
  const { APPCONFIG, GOBACK, phonePrograms, utilsSvc } = services
  const { supportNos, supportEmail } = APPCONFIG
  GOBACK.backButtonHandle()

  const members: SupportScreen = {
    supportNos: utilsSvc.clone(supportNos),
    msgType: 'SMS',
    text: '',
    callSupport(kind) {
      const [next, ...others] = screen.supportNos[kind]
      phonePrograms.call(next)
      // Somebody who calls again did not reach this number, so the next call goes to another one.
      screen.supportNos[kind] = [...others, next]
    },
    setMsgType: kind => void (screen.msgType = kind),
    sendSupportMsg(text) {
      if (screen.msgType !== 'Email') phonePrograms.writeSms(screen.supportNos.technical[0], text)
      if (screen.msgType !== 'SMS')
        phonePrograms.writeEmail({ to: supportEmail, subject: 'Quorvane Support Help', text })
    }
  }
  Object.assign(screen, members)
}
