import { userTypeOf } from '../appTypes'
import { z } from 'zod'
import type { Builder, ReportSource } from '../../src/reports/builders/reportRun'
import type { RepoStruct } from '../../src/reports/builders/reportRecords'
import { parseTransDocs } from '../../src/transactions/documents/parseTransDocs'
import { entryStore } from '../../src/transactions/transactionIndex/entryStore'
import { findRows, INDEXED_VIEWS } from '../../src/transactions/transactionIndex/indexedViews'
import { indexEntry } from '../../src/transactions/transactionIndex/indexEntry'
import { viewRows } from '../../src/transactions/transactionIndex/viewRows'
import { purchasesView, salesView } from '../../src/transactions/viewChoice'
import type { CustomerDocument, EmployeeDocument, PersonDocument, TaxDocument } from '../documents'
import * as field from '../fields'
import type { CallContext } from '../restCalls'

/** Empty dates are no bound. */
export const reportRequest = z.object({
  start_date: field.optional(field.time),
  end_date: field.optional(field.time),
  sale_type: field.orElse(field.text, 'all'),
  dis: field.optional(field.percent.transform(String))
})

/** Reports are worked out by the client's own builders, so both give the same figures. */
export async function runReport<Result>(context: CallContext, builder: Builder<Result>, parameters: RepoStruct) {
  return builder(parameters, await reportSource(context))
}

const SIDES = {
  sale: { design: 'all_sales_info', types: ['sale', 'saleReturn'], viewOf: salesView },
  purchase: { design: 'all_receivings_info', types: ['receiving', 'receivingReturn'], viewOf: purchasesView }
}

async function reportSource(context: CallContext): Promise<ReportSource> {
  const { maindb, shop } = context
  const settings = context.settings as ReportSource['settings']
  const customers = new Map((await maindb.list<CustomerDocument>('customer')).map(one => [one.person_id, one]))
  const employees = await employeesOf(context)
  return {
    settings,
    async *pages(parameters, { kind, withoutLines, bCreditPayment }) {
      const { design, types, viewOf } = SIDES[kind]
      // The bounds are the client's, whose days may begin at another hour.
      const { view, range } = viewOf(parameters, undefined, bCreditPayment)
      const stored = await Promise.all(types.map(type => maindb.list(type)))
      const entries = entryStore()
      entries.apply(stored.flat().flatMap(document => indexEntry(document) ?? []))
      const found = findRows(entries.ofType, INDEXED_VIEWS[design][view], range)
      for await (const rows of viewRows(found, shop.databases.replicated.maindb))
        yield parseTransDocs(rows, parameters.isDetailRep, kind, withoutLines)
    },
    customer: id => customers.get(Number(id)),
    employee: userName => employees.find(({ name }) => name === userName),
    taxNames: (await maindb.list<TaxDocument>('tax')).map(({ name }) => name),
    creditBalance: async id => Number((await maindb.get<PersonDocument>(id))?.credit_balance) || 0
  }
}

export async function employeesOf({ shop }: CallContext): Promise<EmployeeDocument[]> {
  const { rows } = await shop.databases.replicated._users.allDocs<EmployeeDocument>({ include_docs: true })
  return rows.flatMap(({ doc }) => (doc?.APP_TYPE === userTypeOf(shop.appType) && !doc.deleted ? doc : []))
}
