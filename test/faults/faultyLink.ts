import { once } from 'node:events'
import { createServer, request as httpRequest, type IncomingMessage, type ServerResponse } from 'node:http'
import { connect } from 'node:net'
import { buffer } from 'node:stream/consumers'
import { setTimeout as sleep } from 'node:timers/promises'
import { listenOnStorePort } from '../../store-server/listen'
import type { Visit } from './kindOfWrite'
import type { Fault } from './plan'
import { HOST, type Store } from './storeProcess'

const SLOW_MS = 1200
const LONGEST_COMPLETION_MS = 100

/**
 * The network of one device. A real relay and not the browser's interception: what the
 * browser does about a broken connection is part of the run.
 */
export async function faultyLink(store: Store) {
  const link = { port: 0, visit: undefined as Visit | undefined, reload: () => {}, scan: () => {} }

  let spared: Fault | undefined

  function strike(address: string): Fault | undefined {
    const { visit } = link
    const fault = visit?.fault
    if (
      !fault ||
      fault.hasStruck ||
      !visit.kind.calls[fault.step]?.test(address) ||
      /^double|Before$/.test(fault.kind) ||
      store.isDown()
    )
      return undefined
    // Half of them hit the second scan, which meets a cart that has lines.
    if (fault.step === 'scan' && fault.timing > 0.5 && spared !== fault) return void (spared = fault)
    fault.hasStruck = true
    return fault
  }

  /** With the beginning of a reply, so that the browser does not try again. */
  const breakOff = ({ socket }: ServerResponse) => void socket?.end('HTTP/1.1 200 OK\r\nContent-Length: 100\r\n\r\n')

  async function relay(request: IncomingMessage, response: ServerResponse): Promise<void> {
    const { method, url = '', headers } = request
    const sent = await buffer(request)
    const fault = strike(url)
    if (fault?.kind === 'requestLost') return breakOff(response)
    const forwarded = httpRequest({
      host: HOST,
      port: store.port,
      method,
      path: url,
      headers: { ...headers, connection: 'close' },
      agent: false
    })
    forwarded.end(sent)
    // Somewhere in the server's work, and at the latest when that is done.
    const killing =
      fault?.kind === 'killDuring' ? setTimeout(store.crash, fault.timing * LONGEST_COMPLETION_MS) : undefined
    if (fault?.kind === 'reloadDuring') link.reload()
    if (fault?.kind === 'scanDuringSlowReply') setTimeout(link.scan, SLOW_MS / 3)
    const [reply] = (await once(forwarded, 'response')) as [IncomingMessage]
    let body = await buffer(reply)
    clearTimeout(killing)
    if (killing) store.crash()

    if (fault?.kind === 'connectionReset') return void response.socket?.resetAndDestroy()
    if (fault?.kind === 'replyLost' || killing) return breakOff(response)
    if (fault) await sleep(SLOW_MS)
    // The client goes on with the port that the server names.
    if (url.includes('pingtestApi'))
      body = Buffer.from(String(body).replace(`"port":${store.port}`, `"port":${link.port}`))
    const { connection: _connection, 'transfer-encoding': _encoding, ...kept } = reply.headers
    response.writeHead(reply.statusCode!, { ...kept, 'content-length': body.length }).end(body)
  }

  const server = createServer(
    { keepAliveTimeout: 60_000 },
    (request, response) => void relay(request, response).catch(() => breakOff(response))
  )
  server.on('upgrade', ({ method, url, headers }, socket) => {
    const far = connect(store.port, HOST)
    far.write(
      `${method} ${url} HTTP/1.1\r\n${Object.entries(headers)
        .map(([name, value]) => `${name}: ${String(value)}\r\n`)
        .join('')}\r\n`
    )
    for (const [one, other] of [
      [socket, far],
      [far, socket]
    ])
      one
        .on('error', () => {})
        .on('close', () => other.destroy())
        .pipe(other)
  })
  link.port = await listenOnStorePort(server, HOST)
  return link
}
