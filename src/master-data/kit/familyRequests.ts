/** Sends what the forms and lists of the families ask for, and tells how it went. */
import type { Services } from '../../app/services'
import type { CommonValidationKit } from '../../common/screenKit'
import type { MasterDataReply } from '../AppSettingServerApis'
import { familyNamed, type FamilyMembers, type FamilyName } from './families'
import type { ItemSearchFocus } from './familyWindows'
import { emptyForm, typedIn, type FamilyForms, type FormField } from './forms'
import type { InlineEdit } from './inlineEdit'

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
  /** A form can only be sent when it is complete. */
  add<Sent>(name: FamilyName, form: Partial<Sent>, send: Send<Sent>): Promise<void>
  update<Sent>(name: FamilyName, record: Sent, send: Send<Sent>): Promise<void>
  remove<Sent>(name: FamilyName, record: Sent, send: Send<Sent>): Promise<void>
}

export function familyRequests(screen: Screen, services: Services): FamilyRequests {
  const members = screen as unknown as Record<string, unknown>
  const visit = services.screenRouter.visit.value
  const isLeft = () => services.screenRouter.visit.value !== visit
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
      const isOpenAgain = screen.bModalOpen(members[modal] as never)
      if (!isOpenAgain && !isLeft()) {
        await call(open)
        Object.assign(screen, typed)
      }
      throw error
    }
  }

  async function addAndWait(name: FamilyName, request: Request): Promise<void> {
    const { form, closes, close, guard = '', message, added = '' } = familyNamed(name)
    if (members[guard]) return
    if (guard) members[guard] = true
    try {
      screen.displayMsg(await request(), form[0], message, added)
      if (closes === 'whenAnswered') call(close)
    } finally {
      if (guard) members[guard] = false
    }
  }

  async function change(name: FamilyName, text = '', request: Request): Promise<void> {
    const edited = screen.tempData
    screen.displayMsg(await request(), undefined, familyNamed(name).message, text)
    // Another entry may be open by now.
    if (screen.tempData === edited) screen.closeviewCategory()
  }

  const reported = (work: Promise<void>) => work.catch(error => screen.handleError(error))

  return {
    add<Sent>(name: FamilyName, form: Partial<Sent>, send: Send<Sent>) {
      const addEntry = familyNamed(name).closes === 'whenSent' ? addAndClose : addAndWait
      return reported(addEntry(name, () => send(form as Sent)))
    },
    update: (name, record, send) => reported(change(name, familyNamed(name).updated, () => send(record))),
    remove: (name, record, send) => reported(change(name, familyNamed(name).deleted, () => send(record)))
  }
}
