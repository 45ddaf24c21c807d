/** Barcodes from the camera and from a scanner: into the search, or into the form that is open. */
import type { Services } from '../../core/services'
import type { ItemFormsKit } from './itemForms'
import type { ItemListsHost } from './itemLists'
import type { UnsavedEditsKit } from './unsavedEdits'

export interface ItemScansKit {
  scanForSearch(): Promise<void>
  /** Into the barcode of the new item, or of the edited one. */
  scan(isEdit?: boolean): Promise<void>
  /** Over a window, and not into a field that takes codes. */
  codeScannedInWindow(code: string): Promise<void>
}

type Host = ItemListsHost & ItemFormsKit & UnsavedEditsKit & ItemScansKit

export function installItemScans(screen: Host, services: Services): void {
  const { appState, modalViews, phoneDevice, popups, scanner } = services
  const formOf = (isEdit?: boolean) => (isEdit ? screen.myItem : screen.ItemStruct)

  async function withCameraCode(take: (code: string) => void): Promise<void> {
    if (appState.clientType === 'DeskTopApp') return
    const code = await phoneDevice.scanBarcode().catch(screen.handleError)
    if (code) take(code)
  }

  const members: ItemScansKit = {
    scanForSearch: () => withCameraCode(screen.searchForCode),
    scan: isEdit => withCameraCode(code => (formOf(isEdit).item_number = code)),
    async codeScannedInWindow(code) {
      const topmost = popups.open.length ? undefined : modalViews.modals.findLast(({ isShown }) => isShown)
      if (!topmost) return scanner.refuse(code)
      const isDetails = topmost === screen.itemDetailsModal && !screen.batchMode
      const isEdit = isDetails && screen.viewItem.edit
      const form = isEdit || topmost === screen.newItemModal ? formOf(isEdit) : undefined
      // One that has a barcode gets another only into the field itself.
      if (form && !form.item_number) form.item_number = code
      else if (isDetails && !isEdit) {
        // Somebody who goes along a shelf scans the next item while the details of this one are still open.
        await screen.leaveItemDetails()
        if (!topmost.isShown || screen.elementAddCall) screen.searchForCode(code)
      } else scanner.refuse(code)
    }
  }
  Object.assign(screen, members)
}
