/** How a client finds the shop and signs in. */
import { employee } from '../documents/employees'
import { any, digits, fields, map, nothing, optional, record, text, unread, type PromisedCalls } from '../promises'

const serverConfig = record({
  serverSerilaNumber: text,
  localCouch: record({ Host: text, Port: any, UserName: text, Password: text, DBPrefix: text, DBs: map(any) }),
  cloudCouch: record({ host: text, ssl: any, apiKey: text, api: record({ cloudSyncDetails: text }) }),
  applicationSettings: any
})

export const link: PromisedCalls = {
  'GET licence/pingtestApi': [
    { time: digits },
    record(fields('name serverId appType brand port serverIp server hostname locationName'))
  ],
  /** The rest are the address maps, by app type. */
  'GET core/tendrikRestApis': [{ appName: text }, record({ serverConfig }).catchall(map(map(text)))],
  'GET core/tendrikElements': [
    { appName: text },
    record(fields('CustomerElements EmployeeElements tendrikProfiles ItemsElements SupplierElements'))
  ],

  'POST login/loginRestApi': [
    { name: text, username: text, password: text, clientType: text, clientId: optional(text) },
    record({ couchAuth: any, user: employee, sessionID: text })
  ],
  'POST login/logOutRestApi': [nothing, unread]
}
