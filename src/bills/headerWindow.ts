/** A window that changes the header of a stored sale or purchase, or deletes it. */
import { billText } from '../common/billTexts'
import type { CommonValidationKit } from '../common/screenKit'
import { withDifference } from '../common/withDifference'
import { LostAnswer, writeOnce, type Write } from '../common/writeOnce'
import type { Services } from '../core/services'

export interface Said {
  message: string
}

/** `message` is what the store server said. It is absent when the answer was lost: then the list must be read again. */
export type OnChanged = (message?: string) => unknown

const EDITED_FIELDS = ['invoice_number', 'customer_id', 'supplier_id', 'employee_id', 'comment'] as const

type EditedFields = Partial<Record<(typeof EDITED_FIELDS)[number], number | string>>

/** `field` of the screen holds the header on show. */
export function headerWindow<Header extends EditedFields>(
  screen: CommonValidationKit,
  services: Services,
  { template, field }: { template: string; field: string },
  onChanged: OnChanged
) {
  const view = services.modalViews.create(template, screen)
  let openings = 0
  let asOpened: Header | undefined

  const change = (prepare: () => Promise<Write<Said, Said>>) =>
    screen.runAlone(async () => {
      const write = await prepare()
      let said: Said | undefined
      try {
        said = await writeOnce(services, write)
      } catch (error) {
        if (!(error instanceof LostAnswer && error.mayBeStored)) throw error
        screen.handleError(error)
      }
      view.hide()
      await onChanged(said?.message)
    })

  return {
    view,
    async open(load: () => Promise<Record<string, unknown>>): Promise<void> {
      const opening = ++openings
      // Until this bill has been read, "Delete" must not act on the one that was open before.
      Object.assign(screen, { [field]: undefined })
      view.show()
      try {
        const loaded = await load()
        if (opening !== openings) return
        asOpened = services.utilsSvc.clone(loaded[field] as Header)
        Object.assign(screen, loaded)
      } catch (error) {
        if (opening === openings) view.hide()
        screen.handleError(error)
      }
    },
    /** Another device may have changed the header since it was opened here. */
    save: (edited: Header, send: (header: Header) => Promise<Said>, read: () => Promise<{ my_info: Header }>) =>
      change(async () => {
        const header = withDifference((await read()).my_info, asOpened, edited)
        const check = async () => findSaved(header, (await read()).my_info)
        return { what: 'The change', send: () => send(header), check }
      }),
    remove: (send: () => Promise<Said>) => change(async () => ({ what: 'The deletion', send }))
  }
}

function findSaved(edited: EditedFields, stored: EditedFields): Said | undefined {
  const isSaved = EDITED_FIELDS.every(field => String(stored[field] ?? '') === billText(String(edited[field] ?? '')))
  return isSaved ? { message: 'The change was saved.' } : undefined
}
