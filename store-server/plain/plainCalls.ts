/** REST calls as the contract has them: what a client sends is held against it, and what it does not promise is left out. */
import type { RequestListener } from 'node:http'
import express, { type Request, type RequestHandler, type Response } from 'express'
import { z } from 'zod'
import { promisedCalls } from './calls'
import { doPlainly, isByHand } from './habits'
import type { TellBreach } from '.'
import { nothing, type Row } from './promises'

const MOST_SENT = '10mb'
const ADDRESS_MAP = 'GET core/tendrikRestApis'
const PROMISED = new Set(Object.keys(promisedCalls).map(key => key.split(' ')[1]))

export function plainCalls(served: RequestListener, tell: TellBreach): RequestListener {
  const calls = express.Router()
  calls.use(express.json({ limit: MOST_SENT }), checkCall(tell))
  calls.use((request, _response, next) => void doPlainly(request).then(() => next(), next))
  const app = express()
  app.use((request, response, next) => (isCall(request) ? calls(request, response, next) : next()))
  return app.use(served)
}

/** Neither the client's pages and the pushes, nor a browser's question whether it may call. */
const isCall = ({ method, path }: Request) => method !== 'OPTIONS' && !/^\/($|mobileApp_|socket\.io)/.test(path)

function keyOf({ method, path }: Request): string {
  const [, module = '', call = ''] = path.replace('/tendrikRestSvc/index.php', '').split('/')
  const key = `${method} ${module}/${call}`
  // "employees/anna" is no call of its own: it is the call "employees/" about "anna".
  return key in promisedCalls || !(`${method} ${module}/` in promisedCalls) ? key : `${method} ${module}/`
}

function checkCall(tell: TellBreach): RequestHandler {
  return (request, response, next) => {
    if (isByHand(request)) return next()
    const key = keyOf(request)
    const row = (promisedCalls as Record<string, Row | undefined>)[key]
    if (!row) {
      tell(`No store server need know the call "${key}".`)
      return void response.status(404).json({ error: { message: 'This server does not know that call.' } })
    }
    const wrong = whatIsWrong(row[0], request)
    if (wrong) tell(`"${key}" was called with what no store server need understand: ${wrong}`)
    shapeAnswer(response, key, row[1], tell)
    next()
  }
}

function whatIsWrong(takes: Row[0], request: Request): string | undefined {
  const sent = request.method === 'GET' ? request.query : (request.body as unknown)
  const isSent = request.method === 'GET' ? Object.keys(request.query).length > 0 : hasBody(request)
  if (takes === nothing) return isSent ? `nothing is taken, but ${JSON.stringify(sent)} was sent` : undefined
  if (request.method !== 'GET' && !isSent) return 'it needs a body, but none was sent'
  const { data, error } = (takes instanceof z.ZodType ? takes : z.strictObject(takes)).safeParse(sent)
  const wrong = error ? z.prettifyError(error) : unnamedFields(sent, data).join(', ')
  return wrong && `${wrong}\n${JSON.stringify(sent).slice(0, 2000)}`
}

/** Inner records have lost what no row names. */
function unnamedFields(sent: unknown, taken: unknown, path = ''): string[] {
  if (typeof sent !== 'object' || !sent) return []
  const named = taken as Record<string, unknown>
  return Object.entries(sent).flatMap(([name, value]) =>
    name in named ? unnamedFields(value, named[name], `${path}${name}.`) : `"${path}${name}" has no name there`
  )
}

const hasBody = ({ headers }: Request) => Number(headers['content-length'] ?? 0) > 0 || 'transfer-encoding' in headers

/** A text is a refusal in words, which any call may answer. */
function shapeAnswer(response: Response, key: string, answers: z.ZodType, tell: TellBreach): void {
  const send = response.json.bind(response)
  response.json = (body: unknown) => {
    if (response.statusCode >= 400) {
      response.status(plainStatus(response.statusCode))
      return send({ error: { message: (body as { error: { message: string } }).error.message } })
    }
    if (typeof body === 'string') return send(body)
    // As it goes over the wire: without what is undefined, and with dates as texts.
    const { data, error } = answers.safeParse(JSON.parse(JSON.stringify(body)))
    if (error) tell(`The stand-in's answer to "${key}" lacks what is promised: ${z.prettifyError(error)}`)
    return send(key === ADDRESS_MAP ? withoutOtherCalls(data as AddressMap) : data)
  }
}

/** App type to module to call to address, beside what is told of the server. */
type AddressMap = Record<string, Record<string, Record<string, string>>>

function withoutOtherCalls({ serverConfig, ...apps }: AddressMap): AddressMap {
  const modules = Object.values(apps).flatMap(served => Object.entries(served))
  for (const [module, addresses] of modules)
    for (const call of Object.keys(addresses)) if (!PROMISED.has(`${module}/${call}`)) delete addresses[call]
  return { ...apps, serverConfig }
}

/** A server may tell a forgotten login and a missing right by any status, also by those that the stand-in has for others. */
const plainStatus = (status: number) => ({ 401: 400, 403: 401, 409: 400 })[status] ?? status
