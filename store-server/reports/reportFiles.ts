import { z } from 'zod'
import { listCsv } from '../../src/exchange/csvWriter'
import { detailedBuilders } from '../../src/reports/builders/detailedBuilders'
import { formatSalesExportData } from '../../src/reports/exports/exportRows'
import type { StoredDocument } from '../documents'
import * as field from '../fields'
import { refuse } from '../refusal'
import { restCall, type CallContext, type RestCalls } from '../restCalls'
import { reportRequest, runReport } from './reportSource'

/** Kept among the secrets, which no device copies; so a name never becomes a path either. */
interface ReportFile extends StoredDocument {
  name: string
  created: number
  csv: string
}

const TYPE = 'reportFile'
const ofReports = { verb: 'get', right: 'reports.view' } as const
const onlyReads = true
const named = z.object({ name: field.filledText('The report needs a name.') })

const storedFile = async ({ secrets }: CallContext, name: string) =>
  (await secrets.get<ReportFile>(`${TYPE}_${name}`)) ?? refuse('There is no such report.')

export const reportFiles: RestCalls = {
  'reports/generateReport': restCall({
    ...ofReports,
    onlyReads,
    input: reportRequest.extend(named.shape),
    async answer(context, { name, ...period }) {
      const { summ_data = [] } = await runReport(context, detailedBuilders.salesDetReport, period)
      const file: ReportFile = {
        _id: `${TYPE}_${name}`,
        name,
        created: Date.now(),
        csv: listCsv(formatSalesExportData(summ_data), { withHeader: true })
      }
      // No other call changes it, so none has to wait until all sales are read.
      await context.shop.databases.write('secrets', [file])
      return { name }
    }
  }),
  'reports/getAllReports': restCall({
    ...ofReports,
    onlyReads,
    answer: async ({ secrets }) =>
      (await secrets.list<ReportFile>(TYPE)).map(({ name, created }) => ({ name, created }))
  }),
  'reports/downloadReport': restCall({
    ...ofReports,
    onlyReads,
    input: named,
    answer: async (context, { name }) => ({ name, csv: (await storedFile(context, name)).csv })
  }),
  'reports/deleteReport': restCall({
    ...ofReports,
    input: named,
    async answer(context, { name }) {
      context.secrets.remove((await storedFile(context, name))._id)
      return { message: 'The report was deleted.' }
    }
  }),
  'reports/deleteAllReports': restCall({
    ...ofReports,
    async answer({ secrets }) {
      for (const { _id } of await secrets.list(TYPE)) secrets.remove(_id)
      return { message: 'All reports were deleted.' }
    }
  })
}
