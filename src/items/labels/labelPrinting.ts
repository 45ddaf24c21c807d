/** Hands labels to the printer: those of one batch from its window, or the ticked rows of the list. */
import type { Services } from '../../core/services'
import type { ItemDocument, ItemInfo } from '../../catalogue/itemDocuments'
import type { ModalView } from '../../common/overlays/modalViews'
import type { CommonUtils } from '../../common/screenKit'
import type { LabelListHost } from './labelList'
import { takePresentPrices } from './readLabels'
import { labelMaker, type LabelBatch, type LabelRow } from './labelRows'

export interface LabelPrintingKit {
  /** The row in the label window. */
  barcodeParams?: LabelRow
  barcodeModal?: ModalView
  /** @unused */
  showBarcodeGeneratorPopup(item: ItemInfo | ItemDocument, batch: LabelBatch): Promise<void>
  closeBarcodeParamsModal(): void
  printBarcode(row: LabelRow): void
  printMultiBarcode(): Promise<void>
}

const NO_BARCODE = 'Barcode should be of valid length.'
const SWITCHED_OFF = 'Please Enable Barcode Print from Barcode Settings.'

export type LabelCopies = Pick<LabelRow, 'barcode' | 'copies'>

/** A quantity of half a kilo still gives one label. */
export const labelCount = ({ barcode, copies = 0 }: LabelCopies) => (barcode ? Math.max(0, Math.ceil(copies)) : 0)

/** Whoever opens the window of one batch wants a label of it, also when it is sold out. */
export const atLeastOne = (row: LabelRow): LabelRow => ({ ...row, copies: row.copies || 1 })

/** The bars are drawn from the barcode in the form, where somebody may have typed another one. */
const labelsOf = (row: LabelRow): LabelRow[] =>
  new Array<LabelRow>(labelCount(row)).fill({ ...row, barcodeImage: row.barcode })

export function installLabelPrinting(
  screen: LabelListHost & LabelPrintingKit & { focusOnSearch?(): void },
  commonUtils: CommonUtils,
  services: Services
): void {
  /** No screen sets it: a shop that lacks it prints its labels. */
  const isSwitchedOff = () => services.appState.mergedConfigurationsData?.barcode?.enable === false

  const members: LabelPrintingKit = {
    async showBarcodeGeneratorPopup(item, batch) {
      screen.barcodeParams = labelMaker(services).rowOf('info' in item ? item.info : item, batch)
      screen.barcodeModal = await commonUtils.createModalInstance(
        'Items/barcodeParams',
        '',
        screen,
        screen.barcodeModal
      )
    },
    closeBarcodeParamsModal: () => screen.barcodeModal?.remove(),
    printBarcode(row) {
      if (!row.barcode) return screen.showErrorPopUp(NO_BARCODE)
      if (isSwitchedOff()) return screen.showErrorPopUp(SWITCHED_OFF, 'Enable Barcode Disabled')
      services.printHelperSvc.printBarcode({ item: labelsOf(atLeastOne(row)), offset: row.offset, print: true })
    },
    async printMultiBarcode() {
      const rows = screen.selectedItemsArr
      try {
        await services.loadingOverlay.during('Reading the prices of today...', () => takePresentPrices(services, rows))
      } catch (error) {
        return screen.handleError(error)
      }
      const setAside = rows.filter(({ barcode }) => !barcode)
      const item = rows.flatMap(labelsOf)
      if (setAside.length) screen.showErrorPopUp(`${NO_BARCODE} (${setAside.map(({ barcode }) => barcode).join()}) `)
      if (isSwitchedOff()) return screen.showErrorPopUp(SWITCHED_OFF, 'Barcode Print Disabled')
      screen.isPopupOpen = true
      const answer = await services.popups.show({
        title: 'Message',
        text: 'Do you want to uncheck all selected checkbox after print?',
        buttons: [{ text: 'NO' }, { text: 'YES', isPositive: true }]
      })
      screen.isPopupOpen = false
      if (answer === 'YES') await screen.openListOfBarCode()
      services.printHelperSvc.printBarcode({ item, bulkBarcode: true, print: true })
      screen.focusOnSearch?.()
    }
  }
  Object.assign(screen, members)
}
