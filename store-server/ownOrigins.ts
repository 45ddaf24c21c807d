import type { IncomingHttpHeaders } from 'node:http'
import { BlockList, isIP } from 'node:net'
import { hostname } from 'node:os'
import type { Request, RequestHandler } from 'express'

/** Loopback, private and link-local addresses. */
const OWN_NETWORKS = new BlockList()
for (const network of [
  '127.0.0.0/8',
  '10.0.0.0/8',
  '172.16.0.0/12',
  '192.168.0.0/16',
  '169.254.0.0/16',
  '::1/128',
  'fc00::/7',
  'fe80::/10'
]) {
  const [address, prefix] = network.split('/')
  OWN_NETWORKS.addSubnet(address, Number(prefix), familyOf(address))
}

function familyOf(address: string) {
  return isIP(address) === 6 ? 'ipv6' : 'ipv4'
}

const hostOf = (address: string) => (URL.canParse(address) ? new URL(address).hostname.replace(/^\[|\]$/g, '') : '')
const hostAsked = (header: string | undefined) => hostOf(`http://${header}`)

/** Endings that routers and zeroconf give a machine's name, and that nobody can register on the internet. */
const LOCAL_ENDINGS = ['', '.local', '.lan', '.home.arpa', '.internal']

function isOwnName(host: string): boolean {
  const machine = hostname().toLowerCase()
  const told = (process.env.HOST_NAMES ?? '').toLowerCase().match(/[^\s,]+/g) ?? []
  return ['localhost', machine, ...LOCAL_ENDINGS.map(ending => machine.split('.')[0] + ending), ...told].includes(host)
}

/**
 * A site can point its own name at this server, and its pages then read without naming an origin (DNS rebinding).
 * That takes a name: whoever comes by an address is let in.
 */
function isOwnHost(header: string | undefined): boolean {
  const host = hostAsked(header)
  return header === undefined || isIP(host) !== 0 || isOwnName(host)
}

/**
 * Pages of this machine, of the shop's network and of the packaged app, which calls itself "localhost".
 * This machine's address may be a public one: then its pages come from the address that they ask.
 * The databases' account is handed out before a login, so no page from the internet may ask.
 * Programs that are no browser name no origin.
 */
function isOwnOrigin(origin: string | undefined, asked: string): boolean {
  if (origin === undefined) return true
  const host = hostOf(origin)
  return isIP(host) ? host === asked || OWN_NETWORKS.check(host, familyOf(host)) : isOwnName(host)
}

export const isOwnRequest = ({ host, origin }: IncomingHttpHeaders) =>
  isOwnHost(host) && isOwnOrigin(origin, hostAsked(host))

/** The label page is opened from a file, and a file has no origin. It may read the waiting labels, and nothing else. */
const isLabelPage = ({ headers, method, path }: Request) =>
  isOwnHost(headers.host) && headers.origin === 'null' && method === 'GET' && path === '/common/getBarcodeParamsToPrint'

export const ownOriginsOnly: RequestHandler = (request, response, next) => {
  const origin = request.get('origin')
  response.vary('Origin')
  // Some answers hold a password, and the browser's next user must not find them.
  response.set('Cache-Control', 'no-store')
  if (!isOwnRequest(request.headers) && !isLabelPage(request)) {
    const message = "This server answers only pages of the shop's own network, at its address or its machine's name."
    return void response.status(403).json({ error: { message } })
  }
  if (origin) response.set({ 'Access-Control-Allow-Origin': origin, 'Access-Control-Allow-Credentials': 'true' })
  if (request.method !== 'OPTIONS') return next()
  response.set({
    'Access-Control-Allow-Methods': 'GET, POST, PUT, DELETE',
    'Access-Control-Allow-Headers': request.get('access-control-request-headers') ?? '',
    'Access-Control-Max-Age': '600'
  })
  response.status(204).end()
}
