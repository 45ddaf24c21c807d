/**
 * @unused What an import could not take, saved as files for whoever has to correct it. The items screen lists the
 * errors on the screen, in `items/screen/itemFiles.ts`.
 */
import type { Services } from '../../core/services'

export interface ImportReports {
  downloadImportLogs(lines: string[]): void
  downloadImportData(rows: object[]): void
}

export function installImportReports(screen: ImportReports, services: Services): void {
  const members: ImportReports = {
    downloadImportLogs: lines => services.exportImportDataSvc.saveLogs(lines, 'Import Error Logs'),
    downloadImportData(rows) {
      if (rows.length) services.exportImportDataSvc.JSONToCSVConvertor(rows, 'Import Failed Data', true)
    }
  }
  Object.assign(screen, members)
}
