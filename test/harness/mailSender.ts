/** Stands for the mail sender on the device's own host, until the test ends. */
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { onTestFinished } from 'vitest'

export interface FakeMailSender {
  /** For the build's `mailSenderRoot`. */
  root: string
  /** What it answers from now on. */
  status: number
  received: { path: string; query: Record<string, string>; headers: string[] }[]
}

export async function fakeMailSender(): Promise<FakeMailSender> {
  const sender: FakeMailSender = { root: '', status: 200, received: [] }
  const server = createServer((request, response) => {
    const { pathname: path, searchParams } = new URL(request.url ?? '', sender.root)
    sender.received.push({ path, query: Object.fromEntries(searchParams), headers: Object.keys(request.headers) })
    response.writeHead(sender.status, { 'access-control-allow-origin': '*', connection: 'close' }).end()
  })
  await new Promise<void>(resolve => server.listen(0, '127.0.0.1', resolve))
  onTestFinished(() => void server.close())
  sender.root = `http://127.0.0.1:${(server.address() as AddressInfo).port}/`
  return sender
}
