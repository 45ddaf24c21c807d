/**
 * Where a report reads from. A device takes long to work out a view over many transactions,
 * so a report that begins behind its first thousand asks the server.
 */
import type { Services } from '../../../core/services'
import type { Database } from '../../../platform/localDatabases'
import type { ReplicaSet } from './replicaSet'
import type { TendrikPouchSvc } from './tendrikPouchSvc'

export function reportDatabase(services: Services, replicas: ReplicaSet): Pick<TendrikPouchSvc, 'getThisDBForReports'> {
  const { APPCONFIG, appEvents, loggerSvc } = services
  let lastRecordDate: number | undefined
  appEvents.on('pouchSvcClosed', () => void (lastRecordDate = undefined))

  async function readLastRecordDate(replica: Database): Promise<void> {
    try {
      const { rows } = await replica.query('transactions/allTransactions', { skip: APPCONFIG.transLimit - 1, limit: 1 })
      lastRecordDate = rows[0]?.key as number | undefined
    } catch (error) {
      loggerSvc.error(error)
    }
  }

  return {
    async getThisDBForReports(name, { start_date }) {
      const replica = replicas.get(name)
      if (!replica) return undefined
      if (lastRecordDate === undefined) await readLastRecordDate(replica.localPouchDB)
      const isBehind = lastRecordDate !== undefined && lastRecordDate < new Date(start_date).getTime()
      return (isBehind && replica.remotePouchDB) || replica.localPouchDB
    }
  }
}
