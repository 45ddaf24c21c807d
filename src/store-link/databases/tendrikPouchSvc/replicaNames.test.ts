/*
 * Runs replicasOf on one shop with different access types and compares local names and twin
 * addresses. The local names have to be the same in every case, because a device that changes its
 * way of access must find the data it copied before. Only the twins differ, or are absent.
 */
import { expect, it } from 'vitest'
import { ACCESS_TYPE, type TendrikServerConfig } from '../../serverRecords'
import { replicasOf } from './replicaNames'

const couch = { Host: 'localhost', Port: 5984, UserName: 'reader', Password: 'secret' }
/**
 * The lists put maindb behind coredb and include hsndb, so the expected names also prove the
 * sorting and the filter. Only maindb is appSpecific, hence "tk_retail_maindb" beside "tk_coredb".
 */
const shop: TendrikServerConfig = {
  serverSerilaNumber: 'S',
  appName: 'retail',
  serverIp: '10.0.0.7',
  tendrikServerUrl: 'http://10.0.0.7:3000',
  localCouch: {
    ...couch,
    DBPrefix: 'tk',
    DBs: { coredb: { appSpecific: false }, hsndb: {}, _users: {}, maindb: { appSpecific: true } }
  },
  onlineCouch: { ...couch, Host: '20.0.0.1', Port: 6984, DBPrefix: 'P', DBs: ['coredb', 'maindb', '_users'] }
}
const LOCAL_NAMES = ['tk_S_retail_maindb', 'tk_S_retail_coredb', 'tk_S_retail__users']

it.each([
  [
    'the server',
    ACCESS_TYPE.ONSITE,
    undefined,
    ['http://10.0.0.7:5984/tk_retail_maindb', 'http://10.0.0.7:5984/tk_coredb', 'http://10.0.0.7:5984/_users']
  ],
  [
    'a typed address',
    ACCESS_TYPE.ONSITE,
    'http://1.2.3.4:99',
    ['http://1.2.3.4:99/tk_retail_maindb', 'http://1.2.3.4:99/tk_coredb', 'http://1.2.3.4:99/_users']
  ],
  [
    'the cloud relay',
    ACCESS_TYPE.ONLINE,
    undefined,
    ['maindb', 'coredb', '_users'].map(name => `http://20.0.0.1:6984/P_retail_${name}_S`)
  ],
  ['nowhere', ACCESS_TYPE.OFFSITE, undefined, [undefined, undefined, undefined]]
])('copies from %s into the same local databases, maindb first', (_where, accessType, typedUrl, twins) => {
  const replicas = replicasOf(shop, accessType, typedUrl)
  expect(replicas.map(replica => replica.localPouchDBName)).toEqual(LOCAL_NAMES)
  expect(replicas.map(replica => replica.twin?.couchUrl)).toEqual(twins)
})
