/** Saves lists as files, and reads them from files. */
import dayjs from 'dayjs'
import type { Services } from '../core/services'
import { csvUploads, type CsvUploads } from './csvUploads'
import { listCsv, reportCsv, type Report, type Rows } from './csvWriter'

export interface ExportImportDataSvc extends CsvUploads {
  /** Saves the rows as CSV, with the first row's keys as its header when asked for. */
  JSONToCSVConvertor(rows: Rows, title: string, withHeader: boolean, leftOut?: readonly string[]): void
  /** @unused One or two lists under their titles. Zeros are left empty. */
  reportJSONToCSVConvertor(
    rows: Rows,
    title: string,
    withHeader: boolean,
    unusedAddress?: string,
    secondRows?: Rows,
    secondTitle?: string,
    extra?: Report['extra'],
    leftOut?: readonly string[],
    columns?: readonly string[]
  ): void
  /** @unused */
  saveCSVFile(text: string, fileName: string): void
  /** @unused */
  saveLogs(lines: readonly string[], title: string): void
  /** @unused Hands the text on slice by slice. A failed read is logged and ends it. */
  parseFile(file: Blob, take: (text: string) => void): Promise<void>
  exportFile(): Promise<{ items: object[] }>
  exportFileTemplate(): Promise<string>
}

const SLICE_BYTES = 64 * 1024
const TOAST_MS = 2500

export function exportImportDataSvc(services: Services): ExportImportDataSvc {
  const { appState, configDataSvc, fileSaver, loggerSvc, popups, toast } = services

  async function save(name: string, text: string): Promise<boolean> {
    try {
      await fileSaver.saveText(name, text)
      return true
    } catch (error) {
      const reason = error instanceof Error ? error.message : String(error)
      void popups.show({ title: 'Error', text: `${name} could not be saved: ${reason}`, buttons: [{ text: 'Close' }] })
      return false
    }
  }

  /** A phone shows no download, so nothing else would tell that the file is there. */
  async function saveList(title: string, text: string): Promise<void> {
    const isPhone = configDataSvc.isAppRunOnMobileDevice()
    const isSaved = await save(`${title}_${dayjs().format(isPhone ? 'YYYYMMDDHHmmss' : 'D-M-YYYY_h:mm a')}.csv`, text)
    if (isSaved && isPhone && appState.clientType === 'MobileApp')
      toast.show('Report saved, open file manager', TOAST_MS)
  }

  return {
    ...csvUploads(services),
    JSONToCSVConvertor: (rows, title, withHeader, leftOut) =>
      void saveList(title, listCsv(rows, { withHeader, leftOut })),
    reportJSONToCSVConvertor(rows, title, withHeader, _address, secondRows, secondTitle = '', extra, leftOut, columns) {
      const reports = [{ title, rows, extra }, ...(secondRows ? [{ title: secondTitle, rows: secondRows }] : [])]
      void save(`${title}.csv`, reportCsv(reports, { withHeader, leftOut, columns }))
    },
    saveCSVFile: (text, fileName) => void save(fileName, text),
    saveLogs: (lines, title) => void save(`${title}.txt`, lines.map(line => `\n\n${line}`).join('')),
    parseFile: (file, take) => readSlices(file, take).catch(error => loggerSvc.error(`Read error: ${String(error)}`)),
    exportFile: () => services.itemsServerApis.exportItems(),
    exportFileTemplate: () => services.itemsServerApis.exportItemsTemplate()
  }
}

async function readSlices(file: Blob, take: (text: string) => void): Promise<void> {
  // One decoder for all slices: it keeps the first bytes of a character until the others come.
  const decoder = new TextDecoder()
  let offset = 0
  do {
    const bytes = await file.slice(offset, (offset += SLICE_BYTES)).arrayBuffer()
    take(decoder.decode(bytes, { stream: offset < file.size }))
  } while (offset < file.size)
}
