/**
 * The store server also serves the client's pages, below a folder that names the app type:
 * http://192.168.1.20:3000/mobileApp_retail/#/app/servers. Such a page knows its shop.
 */
import type { AppType } from '../../core/buildConfig'
import type { ServerChoice } from '../serverRecords'

export function serverOfPage(
  pageAddress: string
): Required<Pick<ServerChoice, 'serverIp' | 'port'>> & { appName: AppType } {
  const { hostname, port, pathname } = new URL(pageAddress)
  const folder = pathname.split('/')[1] ?? ''
  return { serverIp: hostname, port: port || '80', appName: folder.slice(folder.indexOf('_') + 1) as AppType }
}
