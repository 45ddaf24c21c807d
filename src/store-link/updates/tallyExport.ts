/** The result of an export to the accounts program, for the terminal that asked for it. */
import type { Services } from '../../core/services'

export interface TallyExportResult {
  clientId: string
  message: string
  /** The exported file on the server's machine. */
  path?: string
}

export async function showTallyExport(
  services: Services,
  { clientId, message, path }: TallyExportResult
): Promise<void> {
  const { APPCONFIG, COMMONFUNC, loggerSvc, popups } = services
  if (clientId !== APPCONFIG.clientId) return
  void popups.show({ title: 'Tally Export', text: [{ bold: message }], buttons: [{ text: 'Close' }] })
  if (!path) return
  try {
    await COMMONFUNC.showFileInFolder(path)
  } catch {
    loggerSvc.error('failed to open export folder')
  }
}
