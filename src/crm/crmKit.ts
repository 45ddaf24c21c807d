/** What every CRM screen begins with: the screen kit, and one way to tell, to ask and to send. */
import { onScopeDispose } from 'vue'
import type { Services } from '../core/services'
import type { CommonValidationKit } from '../common/screenKit'
import { textOfBody, type FailedReply } from '../common/restClient'
import { arrivalOf, LostAnswer, sendOnce } from '../common/writeOnce'
import type { StoredDocument } from '../store-link/databases/storedDocument'

/** Something new that a call makes. After a lost answer it is looked for, so that nobody makes it twice. */
export interface Creation {
  /** "The campaign". */
  what: string
  find(): unknown
}

export function creation<Entry extends StoredDocument>(
  what: string,
  list: () => readonly Entry[],
  isLikeSent: (entry: Entry) => boolean
): Creation {
  const before = new Set(list().map(({ _id }) => _id))
  return { what, find: () => list().find(entry => !before.has(entry._id) && isLikeSent(entry)) }
}

export interface Sending {
  call(): Promise<unknown>
  creates?: Creation
  accepted?(): unknown
  refused?(): void
}

export interface CrmKit extends CommonValidationKit {
  /** `then` runs when it is closed, unless the screen has been left by then. */
  showPopUp(message: string, title?: string, then?: () => void): void
  showConfirm(then: () => unknown, title?: string): Promise<void>
  /** One call at a time; says "Failed" when it is rejected, and why. */
  send(sending: Sending): Promise<void>
  /** The same for work that runs alone already. */
  sendNow(sending: Sending): Promise<void>
  goBack(): void
}

export function installCrmKit(screen: CrmKit, services: Services): void {
  const { commonControllerValidationSvc, GOBACK, navHandler, popups } = services
  commonControllerValidationSvc.loadScopeWithCommonValidationApis(screen)
  GOBACK.backButtonHandle()
  let isOpen = true
  onScopeDispose(() => (isOpen = false))

  // The caller's own message of success says that it is stored.
  const createOnce = ({ what, find }: Creation, send: Sending['call']) =>
    sendOnce(services, { what, send, check: () => arrivalOf(find) })

  const members: Omit<CrmKit, keyof CommonValidationKit> = {
    showPopUp(text, title, then) {
      void popups.show({ title, text, buttons: [{ text: 'Close' }] }).then(() => isOpen && then?.())
    },
    async showConfirm(then, title = 'Delete') {
      if (await screen.confirmLoss('Are you sure?', title)) await then()
    },
    send: sending => screen.runAlone(() => screen.sendNow(sending)),
    async sendNow({ call, creates, accepted, refused }) {
      try {
        await (creates ? createOnce(creates, call) : call())
      } catch (error) {
        refused?.()
        return screen.showErrorPopUp(failureText(error))
      }
      await accepted?.()
    },
    goBack: () => navHandler.pop()
  }
  Object.assign(screen, members)
}

function failureText(error: unknown): string {
  if (typeof error === 'string') return error
  if (error instanceof LostAnswer) return error.message
  const reply = error as FailedReply | undefined
  return reply?.data ? `Failed: ${textOfBody(reply)}` : 'Failed'
}

/** Switches a listed entry on or off. Its row follows the stored document, so a refused switch never shows. */
export function switchEntry<Entry extends StoredDocument & { status: string }>(
  screen: CrmKit,
  entry: Entry,
  list: () => readonly Entry[],
  post: (entry: Entry) => Promise<unknown>
): Promise<void> {
  const status = entry.status === 'pending' ? 'completed' : 'pending'
  const switched = () => list().find(one => one._id === entry._id && one.status === status)
  return screen.send({
    call: () => post({ ...entry, status }),
    // The buttons wait for the row, or a second tap would send the same status again.
    accepted: () => arrivalOf(switched).catch(() => {})
  })
}
