/** The one entry of a list that is open for changes. The form works on a copy of it. */
import type { Services } from '../../core/services'
import { asText } from '../../common/asText'
import type { MasterDocument } from '../masterDocuments'

export interface InlineEdit {
  tempData: Partial<MasterDocument>
  /** An entry is being edited. */
  showDesc: boolean
  /** Its position in the list on show. */
  activeIndex: number
  enableEdit(position: number, entry: MasterDocument): void
  closeviewCategory(): void
  hasTypedChanges(): boolean
}

export function installInlineEdit(screen: InlineEdit, { utilsSvc }: Services): void {
  let asOpened: Partial<MasterDocument> = {}
  const members: InlineEdit = {
    tempData: {},
    showDesc: false,
    activeIndex: -1,
    enableEdit(position, entry) {
      asOpened = entry
      Object.assign(screen, { tempData: utilsSvc.clone(entry), showDesc: true, activeIndex: position })
    },
    closeviewCategory: () => void Object.assign(screen, { tempData: {}, showDesc: false, activeIndex: -1 }),
    hasTypedChanges: () => screen.showDesc && asText(screen.tempData) !== asText(asOpened)
  }
  Object.assign(screen, members)
}
