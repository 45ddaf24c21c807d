/** The catalogue as a file: the export, the import, and an empty file to fill in. */
import type { Services } from '../../core/services'
import type { ModalView } from '../../common/overlays/modalViews'
import type { CommonUtils, CommonValidationKit } from '../../common/screenKit'
import { writeOnce } from '../../common/writeOnce'
import { STOCK_MESSAGE_MS } from '../editor/stockChanges'

export interface ItemFilesKit {
  /** Of the last import, a text a row. */
  importErrors: string[]
  /**
   * Its length is the number of imported items that the message tells.
   */
  importSuccessResponse: string[]
  exportFile(): Promise<void>
  exportFileTemplate(): Promise<void>
  openiportItems(): Promise<void>
  closeImportModal(): void
  uploadFile(csvText: string): Promise<void>
}

declare module '../../core/appState' {
  interface AppState {
    /** @unused The items of the last export. */
    items_exportData?: object[]
  }
}

const IMPORT_PATH = '/tendrikRestSvc/index.php/items/doExcelImportRestApi'

export function installItemFiles(
  screen: CommonValidationKit & ItemFilesKit,
  commonUtils: CommonUtils,
  services: Services
): void {
  const { appState, exportImportDataSvc, fileSaver, itemDataSvc, storeLink } = services
  // Worked out at each import, so a changed address takes effect. The one in `appState` goes
  // before that of the store link.
  const importAddress = () => `${appState.TendrikSvc_ip ?? storeLink.server?.tendrikServerUrl}${IMPORT_PATH}`
  let importModal: ModalView | undefined

  const members: ItemFilesKit = {
    importErrors: [],
    importSuccessResponse: [],
    // Runs through the screen's `runAlone`, as do the template and the import.
    exportFile: () =>
      screen.runAlone(async () => {
        const { items } = await itemDataSvc.exportFile()
        appState.items_exportData = items
        exportImportDataSvc.JSONToCSVConvertor(items, 'Exported_Items', true)
      }),
    exportFileTemplate: () =>
      screen.runAlone(async () => fileSaver.saveText('import_items.csv', await itemDataSvc.exportFileTemplate())),
    async openiportItems() {
      // The view is kept for `closeImportModal` and handed in again at the next opening. Before
      // the first opening, closing does nothing.
      importModal = await commonUtils.createModalInstance('Items/importCsv', '', screen, importModal)
    },
    closeImportModal: () => importModal?.remove(),
    uploadFile: csvText =>
      screen.runAlone(async () => {
        // The dialog is closed before sending, and opens again below only if some rows were
        // refused.
        screen.closeImportModal()
        // Passed as a function, because `writeOnce` decides when the request is made.
        const send = () => exportImportDataSvc.uploadFile(csvText, importAddress())
        const [errors, successes] = await writeOnce(services, { what: 'The import', send })
        // Both lists are replaced as a whole, so nothing of an earlier import remains. If the
        // import itself fails, this line is not reached and the old lists stay.
        Object.assign(screen, { importErrors: errors, importSuccessResponse: successes })
        commonUtils.showFlashMessage(`${successes.length} items imported`, STOCK_MESSAGE_MS, 'CustDelMsg')
        // Rows that did not go in must be read, not flashed.
        if (errors.length) await screen.openiportItems()
      }, 'Importing items...')
  }
  // The members call each other through `screen`, so they work only after this step, and a member
  // replaced there later is the one that gets called.
  Object.assign(screen, members)
}
