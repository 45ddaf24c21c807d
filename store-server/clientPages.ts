import { isIPv4 } from 'node:net'
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'
import express, { type RequestHandler, type Router } from 'express'
import { ipv4Of } from './ownAddresses'

export const BUILT_CLIENT = process.env.CLIENT_PAGES ?? join(fileURLToPath(import.meta.url), '../../dist')

/** Their names change with their content, so that devices ask for each only once. */
const assets = express.static(join(BUILT_CLIENT, 'assets'), { immutable: true, maxAge: '1y' })

/** The address of the client's pages below the server's own. */
export const pagesPath = (appType: string) => `/mobileApp_${appType}/`

export function clientPages(appType: string): Router {
  const router = express.Router()
  router.get('/', (_request, response) => response.redirect(pagesPath(appType)))
  router.use(`${pagesPath(appType)}assets`, assets)
  router.use(
    pagesPath(appType),
    useNumericAddress,
    express.static(BUILT_CLIENT, { index: `${appType}.html` }),
    notBuilt
  )
  return router
}

/** Under a name of the server, its client would not find it. */
const useNumericAddress: RequestHandler = ({ hostname, originalUrl, socket }, response, next) => {
  if (isIPv4(hostname)) return next()
  response.redirect(`http://${ipv4Of(socket.localAddress)}:${socket.localPort}${originalUrl}`)
}

const notBuilt: RequestHandler = (request, response, next) => {
  if (request.path !== '/') return next()
  response.status(404).type('text').send('The client has not been built yet: run "npm run build".')
}
