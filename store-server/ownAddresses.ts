import { isIPv4 } from 'node:net'
import { networkInterfaces } from 'node:os'

const THIS_MACHINE = '127.0.0.1'

export const isLoopback = (host: string) => /^(localhost$|127\.|::1$)/.test(host)
export const isEveryAddress = (host: string) => host === '0.0.0.0' || host === '::'

/** Those of this machine in its networks, to type on another device. */
const networkAddresses = () =>
  Object.values(networkInterfaces()).flatMap((addresses = []) =>
    addresses.filter(({ family, internal }) => family === 'IPv4' && !internal).map(({ address }) => address)
  )

/** Where a server that listens on `host` is found: for this machine, and for others. */
export function addressesOf(host = THIS_MACHINE): { here: string; elsewhere: string[] } {
  if (isEveryAddress(host)) return { here: THIS_MACHINE, elsewhere: networkAddresses() }
  return { here: host, elsewhere: isLoopback(host) ? [] : [host] }
}

/** The client takes the server's address from its page's and accepts only an IPv4 address. */
export function ipv4Of(reached = ''): string {
  const address = reached.replace('::ffff:', '')
  if (isIPv4(address)) return address
  return (!isLoopback(address) && networkAddresses()[0]) || THIS_MACHINE
}
