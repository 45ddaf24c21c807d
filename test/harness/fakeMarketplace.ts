/**
 * The marketplace, on this machine, until the test's end. It keeps what it is sent and answers as it is told.
 *
 *   const market = await fakeMarketplace()
 *   appState.mergedConfigurationsData.customerApp = market.settings
 *   market.answer('getNickName', { data: 'Mia' })     // or { error }, { status: 10000 }, 500
 *   market.send({ type: 'scanBillAdd', data })        // to every open stream
 */
import { once } from 'node:events'
import type { AddressInfo } from 'node:net'
import express, { type Response } from 'express'
import { onTestFinished } from 'vitest'

const END_POINTS = [
  ...['getNickName', 'hardResetData', 'updateData', 'isShopRunning', 'suspendShop', 'resumeShop'],
  ...['initPaymentSeller', 'getPaymentInfo', 'getPaymentForOrder', 'cancelPaymentSeller'],
  ...['updatePdfInvoice', 'addScannableSeller', 'deleteScannableSeller'],
  ...['getAllPurchaseOrders', 'updatePurchaseOrderStatus', 'setPurchaseOrderStatusAndReference'],
  ...['getPurchaseOrderDetails', 'clearPurchaseOrderStatusAndReference', 'addCommentToPurchaseOrder']
]

export interface FakeMarketplace {
  /** The section `customerApp` of a shop that uses it. */
  settings: { apiUrl3: string; endPoints: Record<string, string> }
  calls: { name: string; device: object; param: Record<string, unknown> }[]
  /** The paths of the open streams. */
  streams(): string[]
  /** A body, or an HTTP status. */
  answer(name: string, reply: object | number): void
  /** A text goes out as it is. */
  send(event: object | string): void
}

export async function fakeMarketplace(): Promise<FakeMarketplace> {
  const calls: FakeMarketplace['calls'] = []
  const replies = new Map<string, object | number>()
  const streams = new Set<Response>()

  const app = express().use(express.json({ limit: '10mb' }), ({ headers, method }, response, next) => {
    response.set({
      'Access-Control-Allow-Origin': headers.origin ?? '*',
      'Access-Control-Allow-Credentials': 'true',
      'Access-Control-Allow-Headers': 'content-type'
    })
    if (method === 'OPTIONS') response.end()
    else next()
  })
  app.get('/sse/*', (_request, response) => {
    response.writeHead(200, { 'Content-Type': 'text/event-stream' }).write('data: {"type":"welcome"}\n\n')
    streams.add(response.on('close', () => streams.delete(response)))
  })
  for (const [name, path] of [...END_POINTS.map(name => [name, `v1/${name}`]), ['closeSSE', 'closeSSE']]) {
    app.post(`/${path}`, ({ body }, response) => {
      calls.push({ name, ...(body as Omit<(typeof calls)[number], 'name'>) })
      const reply = replies.get(name) ?? { data: true }
      if (typeof reply === 'number') response.sendStatus(reply)
      else response.json(reply)
    })
  }

  // Ports that the system gives out lie far above those of store servers.
  const server = app.listen(0, '127.0.0.1')
  await once(server, 'listening')
  onTestFinished(() => server.close().closeAllConnections())

  return {
    settings: {
      apiUrl3: `http://127.0.0.1:${(server.address() as AddressInfo).port}`,
      endPoints: Object.fromEntries(END_POINTS.map(name => [name, `v1/${name}`]))
    },
    calls,
    streams: () => [...streams].map(({ req }) => req.path),
    answer: (name, reply) => void replies.set(name, reply),
    send(event) {
      for (const stream of streams)
        stream.write(`data: ${typeof event === 'string' ? event : JSON.stringify(event)}\n\n`)
    }
  }
}
