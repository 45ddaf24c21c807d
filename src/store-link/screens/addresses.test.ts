/*
 * Covers the reading of server addresses, typed by hand or taken from a page's link, and the
 * filling of a record from paired lists. The first two are tables of input and expected result;
 * only the last needs services.
 */
import { describe, expect, it } from 'vitest'
import { createTestServices } from '../../../test/harness/testServices'
import { updateCloudInfo } from './manualAddress'
import { serverOfPage } from './servedPage'
import { parseAddress } from './parseAddress'

describe('a typed address', () => {
  // A pasted page link is cut down to host and port. The port must be there and in range, so both
  // 0 and 70000 give undefined, as does a second port or a user name.
  it.each([
    ['192.168.1.20:3000', '192.168.1.20:3000'],
    [' 10.0.0.7:3001 ', '10.0.0.7:3001'],
    ['shop.example.com:13000', 'shop.example.com:13000'],
    ['http://10.0.0.7:3000', '10.0.0.7:3000'],
    ['http://10.0.0.7:3001/mobileApp_restaurant/#/app/login', '10.0.0.7:3001'],
    ['', undefined],
    ['10.0.0.7', undefined],
    ['10.0.0.7:', undefined],
    [':3000', undefined],
    ['10.0.0.7:3000:3001', undefined],
    ['ftp://10.0.0.7:3000', undefined],
    ['10.0.0.7:port', undefined],
    ['10.0.0.7:70000', undefined],
    ['10.0.0.7:0', undefined],
    ['10.0.0.7/evil:3000', undefined],
    ['user@10.0.0.7:3000', undefined],
    ['10.0.0.7","x":"1:3000', undefined]
  ])('%j', (text, address) => {
    expect(parseAddress(text)).toBe(address)
  })
})

describe('the store server that serves a page', () => {
  // A link without a port yields "80", as text like the other ports.
  it.each([
    [
      'http://127.0.0.1:3000/mobileApp_retail/#/app/servers',
      { serverIp: '127.0.0.1', port: '3000', appName: 'retail' }
    ],
    [
      'http://192.168.1.5:3001/mobileApp_restaurant#/app/login',
      { serverIp: '192.168.1.5', port: '3001', appName: 'restaurant' }
    ],
    ['http://192.168.1.5/mobileApp_retail/', { serverIp: '192.168.1.5', port: '80', appName: 'retail' }]
  ])('%s', (page, server) => {
    expect(serverOfPage(page)).toEqual(server)
  })
})

it('a record takes values by name only from lists that pair up', () => {
  const services = createTestServices()
  const couch = { Host: 'localhost', Port: '5984' }
  expect(updateCloudInfo(services, couch, [], [])).toBeUndefined()
  // Two keys with one value: nothing may be written, not even the pair that would fit, so `Host`
  // stays "localhost".
  expect(updateCloudInfo(services, couch, ['Host', 'Port'], ['10.0.0.7'])).toBeUndefined()
  expect(couch.Host).toBe('localhost')
  // The keys come in another order than the record's fields, which shows that position pairs them.
  // `toBe` demands the same object, changed in place.
  expect(updateCloudInfo(services, couch, ['Port', 'Host'], ['6984', '10.0.0.7'])).toBe(couch)
  expect(couch).toEqual({ Host: '10.0.0.7', Port: '6984' })
})
