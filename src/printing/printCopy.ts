/** One copy of one page: a window is opened on it, printed and closed. */
import type { Services } from '../core/services'
import type { PageWindowSize, PrintOptions } from '../platform/desktopShell'

export const PIXELS_PER_MM = 3.779
export const WINDOW_HEIGHT_PX = 600

export interface PageJob {
  /** For the log, which must not get the address: customers and the shop's settings are in it. */
  name: string
  address: string
  window: PageWindowSize
  /** False: only to be looked at. */
  isPrinted: boolean
  options: PrintOptions
}

export async function printCopy({ desktopShell, loggerSvc }: Services, job: PageJob): Promise<void> {
  const logStep = stepTimer(text => loggerSvc.info(`${job.name}: ${text}`))
  try {
    logStep('window opening started')
    const window = await desktopShell.openPage(job.address, job.window, job.options.deviceName)
    logStep('page loaded')
    try {
      if (!job.isPrinted) return loggerSvc.info('preview.print is FALSE, print skipped')
      logStep('print started')
      await window.print(job.options)
      logStep('print done...maybe')
    } finally {
      if (!job.window.show) await window.close()
    }
  } catch (error) {
    const reason = error instanceof Error ? error.message : String(error)
    loggerSvc.error(`Not printed: ${job.name} on "${job.options.deviceName || 'the default printer'}". ${reason}`)
  }
}

function stepTimer(log: (text: string) => void): (step: string) => void {
  const start = Date.now()
  let before = start
  return step => {
    const now = Date.now()
    log(`${step} TS<${now}> TimeElapsed<${now - start}> Delta<${now - before}>`)
    before = now
  }
}
