import express, { type ErrorRequestHandler, type Request, type RequestHandler } from 'express'
import { ownOriginsOnly } from './ownOrigins'
import { runOncePerKey } from './callKeys'
import type { CallRunner } from './callRunner'
import { guardLogins } from './loginGuard'
import { clientPages } from './clientPages'
import { restApis, serverConfig } from './coreData/restApis'
import { tendrikElements } from './coreData/tendrikElements'
import { identityPing } from './coreData/identityPing'
import { restCalls } from './modules'
import { readBody } from './readBody'
import { checkAmount } from './readInput'
import { refuse, Refusal } from './refusal'
import type { RestCall } from './restCalls'
import type { Shop } from './shop'

/** Everything that clients ask of the server by HTTP, and their pages. */
export function restInterface(shop: Shop, run: CallRunner, couchPort: number): express.Express {
  const app = express()
  app.disable('x-powered-by')
  app.enable('case sensitive routing')
  app.use(clientPages(shop.appType))
  app.use(ownOriginsOnly)
  app.get(
    '/licence/pingtestApi',
    answerWith(request => identityPing(shop, request.socket))
  )
  app.get(
    '/core/tendrikRestApis',
    answerWith(async () => ({ ...restApis(shop.appType), serverConfig: await serverConfig(shop, couchPort) }))
  )
  app.get(
    '/core/tendrikElements',
    answerWith(async () => tendrikElements(shop.appType))
  )
  // The item import has an address of its own, which is in no address map.
  app.all(
    ['/tendrikRestSvc/index.php/:module/:call', '/:module/:call?/:subject?'],
    readBody(shop, request => findCall(request).call),
    answerCalls(unlessReplaced(shop, guardLogins(shop, run)))
  )
  app.use(answerError)
  return app
}

function answerWith(answer: (request: Request) => Promise<unknown>): RequestHandler {
  return (request, response, next) => {
    answer(request).then(body => response.json(body ?? {}), next)
  }
}

const unlessReplaced =
  (shop: Shop, run: CallRunner): CallRunner =>
  async request =>
    shop.isBeingReplaced
      ? refuse('The shop’s data is being replaced. Please log in again in a few minutes.')
      : run(request)

function answerCalls(runner: CallRunner): RequestHandler {
  const run = runOncePerKey(runner)
  return answerWith(async request => {
    const { call, subject } = findCall(request)
    const { callKey, shownVersion, ...query } = request.query
    const input = (request.method === 'GET' ? query : request.body) as object
    checkAmount(input)
    const { ip: machine } = request
    const caller = `${machine} ${request.get('origin')}`
    return run({
      call,
      machine,
      caller,
      subject,
      input,
      callKey,
      sessionId: request.get('mappsessionid'),
      shownVersion: Number(shownVersion) || undefined
    })
  })
}

/** "employees/anna" is no call of its own: it is the call "employees/" about "anna". */
function findCall({ method, params }: Request): { call: RestCall; subject: string } {
  const { module = '', call: name = '', subject = '' } = params
  const named = restCalls.get(`${module}/${name}`)
  const calls = named ?? restCalls.get(`${module}/`) ?? []
  const call = calls.find(({ verb }) => verb === method.toLowerCase())
  return call
    ? { call, subject: named ? subject : name }
    : refuse(`This server knows no call "${method} ${module}/${name}".`, 404)
}

const answerError: ErrorRequestHandler = (error: unknown, _request, response, _next) => {
  const { status, message } = describeError(error)
  // A refusal with status 200 is for clients that show an answered text, but no error's.
  response.status(status).json(status === 200 ? message : { error: { message } })
}

function describeError(error: unknown): { status: number; message: string } {
  if (error instanceof Refusal) return error
  const { status } = error as { status?: number }
  if (status && status < 500) return { status, message: 'The server could not read this request.' }
  console.error(error)
  return { status: 500, message: 'The server failed. Nothing was changed; its log tells more.' }
}
