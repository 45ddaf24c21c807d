/** How a client finds the shop and signs in. */
import { employee } from '../documents/employees'
import { settings } from '../documents/settings'
import { any, digits, fields, map, nothing, optional, record, text, unread, type PromisedCalls } from '../promises'

const serverConfig = record({
  serverSerilaNumber: text,
  localCouch: record({
    Host: text,
    Port: any,
    UserName: text,
    Password: text,
    DBPrefix: text,
    DBs: map(record(fields('appSpecific replicate umzug bNoRemoteDB')))
  }),
  cloudCouch: record({ host: text, ssl: any, apiKey: text, api: record({ cloudSyncDetails: text }) }),
  applicationSettings: settings
})

export const link: PromisedCalls = {
  'GET licence/pingtestApi': [
    { time: digits },
    record(fields('name serverId appType brand port serverIp server hostname locationName'))
  ],
  /** Beside the address maps: app type to module to call to address. */
  'GET core/tendrikRestApis': [{ appName: text }, record({ serverConfig }).catchall(map(map(text)))],
  /** The blank records that forms start from. */
  'GET core/tendrikElements': [
    { appName: text },
    record({
      EmployeeElements: record(fields('EmpStruct employeePermissions grantPermission')),
      /** Only the names of the profiles mean something. */
      tendrikProfiles: map(unread),
      ...fields('CustomerElements SupplierElements ItemsElements')
    })
  ],

  'POST login/loginRestApi': [
    { name: text, username: text, password: text, clientType: text, clientId: optional(text) },
    record({ couchAuth: any, user: employee, sessionID: text })
  ],
  'POST login/logOutRestApi': [nothing, unread],
  /** The shop's data has another marker once it was replaced. */
  'GET login/getMarkerDoc': [nothing, record({ id: optional(text) })],
  'POST login/changeAdminPassword': [any, unread],
  'POST login/resetPassword': [any, unread]
}
