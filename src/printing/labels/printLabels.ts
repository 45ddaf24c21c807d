/** A run of labels: printed job by job, or handed to the system's browser to be printed by hand. */
import type { Services } from '../../core/services'
import { pageAddress, pagesFolder } from '../pages/pageAddress'
import { PIXELS_PER_MM, printCopy, WINDOW_HEIGHT_PX } from '../printCopy'
import type { BarcodePrintParams } from '../printRecords'
import { isLimited, labelJobs, wholeRun, type LabelJob } from './labelJobs'

const SCROLL_BAR_PX = 18
const REQUEST_PLACEHOLDER = 'SERVER_URL_TO_GET_PARAM_JSON'

export async function printLabels(services: Services, request: BarcodePrintParams): Promise<void> {
  const { appState, configDataSvc, loggerSvc, utilsSvc } = services
  if (!request.item?.length || !configDataSvc.isAppRunOnNW()) return
  // A copy: the rows stay on a screen, where they can be edited while the jobs wait.
  const run = utilsSvc.clone(wholeRun(request, appState.mergedConfigurationsData?.barcode ?? {}))
  try {
    if (run.barcodeSettings.printManually && !isLimited(run)) await openForManualPrint(services, run)
    else await printJobs(services, run)
  } catch (error) {
    loggerSvc.error(error)
  }
}

async function printJobs(services: Services, run: LabelJob): Promise<void> {
  const { APPCONFIG, desktopShell, loggerSvc } = services
  const { printer, landscape, marginsType } = run.printObj
  const jobs = labelJobs(run)
  if (!jobs.length) return loggerSvc.error('No labels printed: the label settings leave no room for one.')
  if (!(await desktopShell.listPrinters()).includes(printer)) return loggerSvc.error(`Printer Not Found: "${printer}"`)

  const { paperWidth, width } = run.barcodeSettings
  const windowWidth = Math.trunc((Number(paperWidth ?? width) || 0) * PIXELS_PER_MM + SCROLL_BAR_PX)
  // One after the other: the sheets come out in order, and a long run doesn't fill the memory with windows.
  for (const params of jobs)
    await printCopy(services, {
      name: 'barcode_elements',
      address: pageAddress(APPCONFIG, 'barcode_elements', { params }),
      window: { show: run.preview, width: windowWidth, height: WINDOW_HEIGHT_PX },
      isPrinted: run.print,
      options: { deviceName: printer, landscape, marginsType }
    })
}

/** The store server holds the request meanwhile; the written page reads it from there. */
async function openForManualPrint(services: Services, run: LabelJob): Promise<void> {
  const { APPCONFIG, desktopShell, httpClient, loggerSvc, storeLink } = services
  if (!storeLink.server) return loggerSvc.error('FAILED to write on server: none is chosen')
  const server = `${storeLink.server.tendrikServerUrl}/common/`
  try {
    await httpClient.request({ method: 'POST', url: `${server}setBarcodeParamsToPrint`, data: run })
  } catch {
    return loggerSvc.error(`FAILED to write on server: ${server}`)
  }
  loggerSvc.info(`successfully written param json to server: ${server}`)

  const page = await httpClient.get<string>(`${pagesFolder(APPCONFIG)}barcode_elements.html`, { responseType: 'text' })
  const file = `${pagesFolder(APPCONFIG)}barcodeTemplateToPrint.html`
  const address = encodeURI(`${server}getBarcodeParamsToPrint`)
  await desktopShell.writeFile(
    file,
    page.data.replace(REQUEST_PLACEHOLDER, () => address)
  )
  loggerSvc.info('successfully written template')
  await desktopShell.openWithDefaultProgram(file)
}
