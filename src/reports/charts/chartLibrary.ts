/** Charts are drawn by a big library. It comes after the login, so that it delays no start and is here when the server is away. */
import { isOnMenu } from '../../common/rights'
import type { Services } from '../../core/services'
import type { drawChart } from './drawChart'

export interface ChartLibrary {
  load(): Promise<{ drawChart: typeof drawChart }>
}

/** The home screen comes first. */
const DELAY_MS = 500

export function chartLibrary({ appEvents, appLifetime, appState, loggerSvc }: Services): ChartLibrary {
  const load = () => import('./drawChart')
  let timer: ReturnType<typeof setTimeout> | undefined

  appEvents.on('employeeLogginSuccess', () => {
    const canDraw = 'CanvasRenderingContext2D' in globalThis
    if (canDraw && isOnMenu(appState, 'reports')) timer = setTimeout(() => void load().catch(loggerSvc.error), DELAY_MS)
  })
  appLifetime.onStop(() => clearTimeout(timer))
  return { load }
}
