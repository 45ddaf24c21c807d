import { join } from 'node:path'
import { fileURLToPath } from 'node:url'
import express, { type RequestHandler, type Router } from 'express'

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

/** The client takes the server's address from its page's and accepts only an IP address. */
const useNumericAddress: RequestHandler = (request, response, next) => {
  if (request.hostname !== 'localhost') return next()
  response.redirect(`http://127.0.0.1:${request.socket.localPort}${request.originalUrl}`)
}

const notBuilt: RequestHandler = (request, response, next) => {
  if (request.path !== '/') return next()
  response.status(404).type('text').send('The client has not been built yet: run "npm run build".')
}
