/** A window that changes the header of a stored sale or purchase, or deletes it. */
import type { CommonValidationKit } from '../common/screenKit'
import { LostAnswer, writeOnce, type Write } from '../common/writeOnce'
import type { Services } from '../core/services'

export interface Said {
  message: string
}

/** `message` is what the store server said. It is absent when the answer was lost: then the list must be read again. */
export type OnChanged = (message?: string) => unknown

const EDITED_FIELDS = ['invoice_number', 'customer_id', 'supplier_id', 'employee_id', 'comment'] as const

type EditedFields = Partial<Record<(typeof EDITED_FIELDS)[number], number | string>>

export function headerWindow(screen: CommonValidationKit, services: Services, template: string, onChanged: OnChanged) {
  const view = services.modalViews.create(template, screen)
  let openings = 0

  const change = (write: Write<Said, Said>) =>
    screen.runAlone(async () => {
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
    /**
     * `empty` clears the fields until this bill has been read, so that "Delete" can't act on the bill that was open
     * before.
     */
    async open(empty: object, load: () => Promise<object>): Promise<void> {
      const opening = ++openings
      Object.assign(screen, empty)
      view.show()
      try {
        const loaded = await load()
        if (opening === openings) Object.assign(screen, loaded)
      } catch (error) {
        if (opening === openings) view.hide()
        screen.handleError(error)
      }
    },
    save: (edited: EditedFields, send: () => Promise<Said>, read: () => Promise<{ my_info: EditedFields }>) =>
      change({ what: 'The change', send, check: async () => findSaved(edited, (await read()).my_info) }),
    remove: (send: () => Promise<Said>) => change({ what: 'The deletion', send })
  }
}

function findSaved(edited: EditedFields, stored: EditedFields): Said | undefined {
  const isSaved = EDITED_FIELDS.every(field => String(stored[field] ?? '') === String(edited[field] ?? ''))
  return isSaved ? { message: 'The change was saved.' } : undefined
}
