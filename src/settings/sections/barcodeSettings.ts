/** Labels for items. Lengths are millimetres on the sheet. */
import type { TypedNumber } from './setting'

/** What a label shows, from top to bottom. */
export interface LabelDesign {
  /** `key` is a field of the label's record, `label` its title in the list of labels. */
  data: { key: string; label: string }[]
}

export interface BarcodeSettings {
  /** `false`: no label is printed. */
  enable?: boolean
  designs?: LabelDesign[]
  /** Position of the design in use, from 0. */
  currentDesign?: TypedNumber
  /** Fixed texts that designs may use: "custom_" and the text is their key. */
  customBarcodeFields?: string[]
  /** Also batches without stock get a label. */
  bShowZeroStockItemsOrBatches?: boolean

  printer?: string
  orientation?: string
  margin?: string
  printManually?: boolean
  /** Jobs of `nLimitCopy` labels, not of whole pages. */
  bLimitCopyHandling?: boolean
  nLimitCopy?: number

  paperWidth?: number
  paperHeight?: number
  a4Top?: number
  a4Bottom?: number
  a4Left?: number
  a4Right?: number
  width?: number
  height?: number
  /** Gaps between two labels. */
  marginRight?: number
  marginBottom?: number
  marginTop?: number
  marginLeft?: number
  a4?: boolean
}
