/** @unused Reports that the store server keeps as files. */
import { call, errorOfBody, restClient, type FailedReply, type RestClient } from '../../common/restClient'
import type { Services } from '../../core/services'

/**
 * A refusal may come as plain text or as a record. Text is wrapped, so "Not found" becomes {
 * message: "Not found" }, and a caller can read an error in one way; whatever else errorOfBody
 * gives passes through unchanged.
 */
function errorRecord(failure: FailedReply): unknown {
  const error = errorOfBody(failure)
  return typeof error === 'string' ? { message: error } : error
}

const get = <Sent>(key: string) => call<Sent, unknown>('GET', key, { fails: errorRecord })
/**
 * Goes out as a GET like the reads, so only the writes mark tells that the call changes something.
 */
const change = <Sent>(key: string) => call<Sent, unknown>('GET', key, { fails: errorRecord, writes: true })

const calls = {
  generateReport: change<object>('reports/generateReport'),
  getAllReports: get<void>('reports/getAllReports'),
  deleteReport: change<object>('reports/deleteReport'),
  deleteAllReports: change<void>('reports/deleteAllReports'),
  downloadReport: get<object>('reports/downloadReport')
}

export type ReportsDownloadServerApis = RestClient<typeof calls>

export function reportsDownloadServerApis(services: Services): ReportsDownloadServerApis {
  return restClient(services, calls)
}
