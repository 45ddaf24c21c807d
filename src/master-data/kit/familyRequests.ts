/** Sends what the forms and lists of the families ask for, and tells how it went. */
import type { Services } from '../../core/services'
import type { ModalView } from '../../common/overlays/modalViews'
import type { CommonValidationKit } from '../../common/screenKit'
import { overPresent } from '../../store-link/databases/presentData'
import type { AppSettingServerApis, MasterDataReply } from '../AppSettingServerApis'
import { familyNamed, type FamilyMembers, type FamilyName } from './families'
import { visitCheck, type ItemSearchFocus } from './familyWindows'
import { emptyForm, typedIn, type FamilyForms, type FormField } from './forms'
import type { MasterDocument } from '../masterDocuments'
import type { InlineEdit } from './inlineEdit'
import { masterWrites } from './masterWrites'

export interface FamilyMessages {
  /** Shows the text in that field of the screen for two seconds. */
  displayMessage(field: string, text: string): void
  /** The same for an accepted request, whose form is emptied then. */
  displayMsg(reply: MasterDataReply, form: FormField | undefined, messageField: string, text: string): void
}

type Screen = CommonValidationKit & FamilyForms & FamilyMembers & FamilyMessages & InlineEdit & ItemSearchFocus
type Send<Sent> = (record: Sent) => Promise<MasterDataReply>
type Request = () => Promise<MasterDataReply>

export interface FamilyRequests {
  /** What the three below are given to send with. */
  server: AppSettingServerApis
  /** A form can only be sent when it is complete. */
  add<Sent>(name: FamilyName, form: Partial<Sent>, send: Send<Sent>): Promise<void>
  update<Sent extends MasterDocument>(name: FamilyName, record: Sent, send: Send<Sent>): Promise<void>
  remove<Sent>(name: FamilyName, record: Sent, send: Send<Sent>): Promise<void>
}

export function familyRequests(screen: Screen, services: Services): FamilyRequests {
  const members = screen as unknown as Record<string, unknown>
  const isOnShow = visitCheck(services)
  const call = (member: string) => (members[member] as () => unknown)()

  /** The window is gone before the answer comes: what was typed must come back with a refusal. */
  async function addAndClose(name: FamilyName, request: Request): Promise<void> {
    const { form, open, close, message, modal, added = '' } = familyNamed(name)
    const typed = typedIn(screen, form)
    const answer = request()
    call(close)
    emptyForm(screen, form)
    try {
      screen.displayMsg(await answer, undefined, message, added)
      screen.focusOnSearch()
    } catch (error) {
      const isOpenAgain = screen.bModalOpen(members[modal] as ModalView | undefined)
      if (isOnShow() && !isOpenAgain) {
        await call(open)
        Object.assign(screen, typed)
      }
      throw error
    }
  }

  async function addAndWait(name: FamilyName, request: Request): Promise<void> {
    const { form, closes, close, modal, message, added = '' } = familyNamed(name)
    const sentFrom = members[modal]
    const reply = await request()
    // Closed by hand meanwhile and opened again, the window holds another entry.
    const isSameWindow = members[modal] === sentFrom
    screen.displayMsg(reply, isSameWindow ? form[0] : undefined, message, added)
    if (isSameWindow && closes === 'whenAnswered') call(close)
  }

  async function change(name: FamilyName, text = '', request: Request): Promise<void> {
    const edited = screen.tempData
    screen.displayMsg(await request(), undefined, familyNamed(name).message, text)
    // Another entry may be open by now.
    if (screen.tempData === edited) screen.closeviewCategory()
  }

  return {
    server: masterWrites(services),
    add<Sent>(name: FamilyName, form: Partial<Sent>, send: Send<Sent>) {
      const addEntry = familyNamed(name).closes === 'whenSent' ? addAndClose : addAndWait
      return screen.runAlone(() => addEntry(name, () => send(form as Sent)))
    },
    update: (name, record, send) =>
      screen.runAlone(() =>
        change(name, familyNamed(name).updated, async () => {
          const opened = screen.entryAsOpened
          const isOpened = opened._id === record._id
          return send(isOpened ? await overPresent(services, { id: record._id }, opened, record) : record)
        })
      ),
    remove: (name, record, send) => screen.runAlone(() => change(name, familyNamed(name).deleted, () => send(record)))
  }
}
