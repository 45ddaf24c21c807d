import { BlockList, isIP } from 'node:net'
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

/**
 * Pages of this machine, of the shop's network and of the packaged app, which calls itself "localhost".
 * The databases' account is handed out before a login, so no page from the internet may ask.
 * Programs that are no browser name no origin.
 */
export function isOwnOrigin(origin: string | undefined): boolean {
  if (origin === undefined) return true
  if (!URL.canParse(origin)) return false
  const host = new URL(origin).hostname.replace(/^\[|\]$/g, '')
  return host === 'localhost' || (isIP(host) !== 0 && OWN_NETWORKS.check(host, familyOf(host)))
}

/** The label page is opened from a file, and a file has no origin. It may read the waiting labels, and nothing else. */
const isLabelPage = ({ headers, method, path }: Request) =>
  headers.origin === 'null' && method === 'GET' && path === '/common/getBarcodeParamsToPrint'

export const ownOriginsOnly: RequestHandler = (request, response, next) => {
  const origin = request.get('origin')
  response.vary('Origin')
  if (!isOwnOrigin(origin) && !isLabelPage(request)) {
    const message = "This server answers only pages of the shop's own network."
    return void response.status(403).json({ message, error: { message } })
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
