/** How labels lie on their sheets, and how a run of them is cut into jobs. Lengths are millimetres. */
import type { BarcodeSettings } from '../../settings/sections/barcodeSettings'
import type { BarcodePrintParams, LabelRecord } from '../printRecords'

/** All that the label page needs. */
export interface LabelJob extends BarcodePrintParams {
  item: readonly LabelRecord[]
  print: boolean
  preview: boolean
  barcodeSettings: BarcodeSettings
  printObj: { printer: string; headerFooterEnabled: false; landscape: boolean; marginsType: 0 | 1 }
}

/** Keeps the load of one page bounded, however many labels are wanted. */
const MOST_PAGES_A_JOB = 25

/** Sums of decimals may fall just short of the label that fits exactly. */
const TOLERANCE = 1e-9

export function wholeRun(request: BarcodePrintParams, settings: BarcodeSettings): LabelJob {
  const print = Boolean(request.print)
  return {
    ...request,
    item: request.item ?? [],
    print,
    preview: Boolean(request.preview) && !(settings.bLimitCopyHandling && print),
    barcodeSettings: settings,
    printObj: {
      printer: settings.printer ?? '',
      headerFooterEnabled: false,
      landscape: settings.orientation !== 'portrait',
      marginsType: settings.margin === 'none' ? 1 : 0
    }
  }
}

export const isLimited = ({ barcodeSettings, preview }: LabelJob) => barcodeSettings.bLimitCopyHandling && !preview

/** 0 where a measure is missing or no label fits. */
export function labelGrid(sheet: BarcodeSettings): { across: number; down: number } {
  const fitting = (room: number, label?: number, gap?: number) => {
    const count = Math.floor((room + Number(gap)) / (Number(label) + Number(gap)) + TOLERANCE)
    return Number.isFinite(count) && count > 0 ? count : 0
  }
  const width = Number(sheet.paperWidth) - Number(sheet.a4Left) - Number(sheet.a4Right)
  const height = Number(sheet.paperHeight) - Number(sheet.a4Top) - Number(sheet.a4Bottom)
  return {
    across: fitting(width, sheet.width, sheet.marginRight),
    down: fitting(height, sheet.height, sheet.marginBottom)
  }
}

/** Places left empty on the first sheet; at least one label is on it. */
export function emptyPlaces({ offset }: LabelJob, labelsPerPage: number): number {
  return Math.max(0, Math.min(Math.trunc(Number(offset)) || 0, labelsPerPage - 1))
}

/** None when the settings leave no room for a label. */
export function labelJobs(run: LabelJob): LabelJob[] {
  const { across, down } = labelGrid(run.barcodeSettings)
  const size = isLimited(run) ? Math.trunc(Number(run.barcodeSettings.nLimitCopy)) : MOST_PAGES_A_JOB * across * down
  if (!(size > 0)) return []
  // Only the first sheet is partly used up; the first job of pages still ends on a full one.
  const firstSize = isLimited(run) ? size : size - emptyPlaces(run, across * down)
  const jobs = [{ ...run, item: run.item.slice(0, firstSize) }]
  for (let next = firstSize; next < run.item.length; next += size)
    jobs.push({ ...run, offset: undefined, item: run.item.slice(next, next + size) })
  return jobs
}
