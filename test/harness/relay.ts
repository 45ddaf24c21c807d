/** A port of this machine that leads to another, and behaves like a server that loses its power. */
import { connect, createServer, type AddressInfo, type Socket } from 'node:net'
import { onTestFinished } from 'vitest'

export interface Relay {
  port: number
  /** Nothing passes the open connections any more, and nobody closes them. New ones work. */
  fallSilent(): void
  /** New connections are refused, or accepted again. */
  accept(isOpen: boolean): void
}

export async function relayTo(port: number): Promise<Relay> {
  const pairs: [Socket, Socket][] = []
  let isOpen = true
  const server = createServer(near => {
    if (!isOpen) return void near.destroy()
    const far = connect(port, '127.0.0.1')
    pairs.push([near, far])
    near.pipe(far).pipe(near)
    for (const end of [near, far]) end.on('error', () => {})
  })
  await new Promise<void>(resolve => server.listen(0, '127.0.0.1', resolve))
  onTestFinished(() => {
    for (const end of pairs.flat()) end.destroy()
    server.close()
  })
  return {
    port: (server.address() as AddressInfo).port,
    fallSilent() {
      for (const [near, far] of pairs) {
        near.unpipe(far)
        far.unpipe(near)
      }
    },
    accept: open => void (isOpen = open)
  }
}
