/** Barcodes from the camera and from a scanner: into the search, or into the form that is open. */
import type { Services } from '../../core/services'
import type { ItemFormsKit } from './itemForms'
import type { ItemListsHost } from './itemLists'

export interface ItemScansKit {
  scanForSearch(): Promise<void>
  /** Into the barcode of the new item, or of the edited one. */
  scan(isEdit?: boolean): Promise<void>
  /** A scanner has typed while a window was open, and not into a field that takes codes. */
  codeScannedInWindow(code: string): void
}

export function installItemScans(screen: ItemListsHost & ItemFormsKit & ItemScansKit, services: Services): void {
  const { appState, modalViews, phoneDevice, popups } = services
  const formOf = (isEdit?: boolean) => (isEdit ? screen.myItem : screen.ItemStruct)

  async function withCameraCode(take: (code: string) => void): Promise<void> {
    if (appState.clientType === 'DeskTopApp') return
    const code = await phoneDevice.scanBarcode().catch(screen.handleError)
    if (code) take(code)
  }

  const members: ItemScansKit = {
    scanForSearch: () => withCameraCode(screen.searchForCode),
    scan: isEdit => withCameraCode(code => (formOf(isEdit).item_number = code)),
    codeScannedInWindow(code) {
      const topmost = popups.open.length ? undefined : modalViews.modals.findLast(({ isShown }) => isShown)
      const isEdit = topmost === screen.itemDetailsModal && screen.viewItem.edit && !screen.batchMode
      if (topmost && (isEdit || topmost === screen.newItemModal)) formOf(isEdit).item_number = code
    }
  }
  Object.assign(screen, members)
}
