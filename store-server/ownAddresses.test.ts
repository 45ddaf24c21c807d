/*
 * Checks which addresses are handed out for a listening host, and for the address at which a page
 * reached the server.
 */
import { expect, it } from 'vitest'
import { addressesOf, ipv4Of } from './ownAddresses'

it('names the addresses at which a server is found, on its own machine and elsewhere', () => {
  expect(addressesOf()).toEqual({ here: '127.0.0.1', elsewhere: [] })
  expect(addressesOf('192.168.1.20')).toEqual({ here: '192.168.1.20', elsewhere: ['192.168.1.20'] })
  // The list depends on the networks of the machine that runs the test, so only loopback's absence
  // is asserted.
  const everywhere = addressesOf('0.0.0.0')
  expect(everywhere.here).toBe('127.0.0.1')
  expect(everywhere.elsewhere).not.toContain('127.0.0.1')
})

it.each([
  ['::ffff:192.168.1.20', '192.168.1.20'],
  ['127.0.1.1', '127.0.1.1'],
  ['::1', '127.0.0.1']
])('a page that reached the server at %s goes on at %s', (reached, address) => {
  expect(ipv4Of(reached)).toBe(address)
})
