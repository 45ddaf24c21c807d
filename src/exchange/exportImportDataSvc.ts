/** Lists as files. */
import dayjs from 'dayjs'
import Papa from 'papaparse'
import type { Services } from '../core/services'

export interface ExportImportDataSvc {
  saveLogs(lines: readonly string[], title: string): void
  /** Saves the rows as CSV, with the first row's keys as its header when asked for. */
  JSONToCSVConvertor(rows: readonly object[], title: string, withHeader: boolean, leftOut?: readonly string[]): void
}

export function exportImportDataSvc(services: Services): ExportImportDataSvc {
  const { configDataSvc, fileSaver, popups } = services

  async function save(name: string, text: string): Promise<void> {
    try {
      await fileSaver.saveText(name, text)
    } catch (error) {
      const reason = error instanceof Error ? error.message : String(error)
      await popups.show({ title: 'Error', text: `${name} could not be saved: ${reason}`, buttons: [{ text: 'Close' }] })
    }
  }

  return {
    saveLogs: (lines, title) => void save(`${title}.txt`, lines.map(line => `\n\n${line}`).join('')),
    JSONToCSVConvertor(rows, title, withHeader, leftOut = []) {
      const time = dayjs().format(configDataSvc.isAppRunOnMobileDevice() ? 'YYYYMMDDHHmmss' : 'D-M-YYYY_h:mm a')
      void save(`${title}_${time}.csv`, csvOf(rows, withHeader, leftOut))
    }
  }
}

/** What a spreadsheet would run as a formula. A signed number is none, also as a text. */
const FORMULA = /^(?![+-]\d+(\.\d+)?$)[=+\-@\t\r]/

/** Every value stands in quotes: spreadsheets would turn long numbers into others. */
function csvOf(rows: readonly object[], withHeader: boolean, leftOut: readonly string[]): string {
  const columns = Object.keys(rows[0] ?? {}).filter(name => !leftOut.includes(name))
  const lines = [
    withHeader ? Papa.unparse([columns], { escapeFormulae: FORMULA }) : [],
    rows.length ? Papa.unparse([...rows], { columns, header: false, quotes: true, escapeFormulae: FORMULA }) : []
  ]
  return lines
    .flat()
    .map(line => `${line}\r\n`)
    .join('')
}
