/** The one entry of a list that is open for changes. The form works on a copy of it. */
import type { Services } from '../../core/services'
import { asText } from '../../common/asText'
import type { MasterDocument } from '../masterDocuments'

export interface InlineEdit {
  tempData: Partial<MasterDocument>
  /** The entry as it was when its form opened. */
  entryAsOpened: Partial<MasterDocument>
  /** An entry is being edited. */
  showDesc: boolean
  /** Its position in the list on show. */
  activeIndex: number
  enableEdit(position: number, entry: MasterDocument): void
  closeviewCategory(): void
  hasTypedChanges(): boolean
}

export function installInlineEdit(screen: InlineEdit, { utilsSvc }: Services): void {
  const members: InlineEdit = {
    tempData: {},
    entryAsOpened: {},
    showDesc: false,
    activeIndex: -1,
    enableEdit(position, entry) {
      const [tempData, entryAsOpened] = [utilsSvc.clone(entry), utilsSvc.clone(entry)]
      Object.assign(screen, { tempData, entryAsOpened, showDesc: true, activeIndex: position })
    },
    closeviewCategory: () => void Object.assign(screen, { tempData: {}, showDesc: false, activeIndex: -1 }),
    hasTypedChanges: () => screen.showDesc && asText(screen.tempData) !== asText(screen.entryAsOpened)
  }
  Object.assign(screen, members)
}
