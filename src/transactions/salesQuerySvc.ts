/** Stored sales and their returns by period, kind, employee and customer. */
import type { Services } from '../core/services'
import { databaseChoice, type ChoosesDatabase } from './databaseChoice'
import { flatSaleRow, type FlatSaleRow } from './flatSaleRow'
import type { KeyRange } from './transactionIndex/indexedViews'
import type { SaleDoc, TransDocs } from './documents/transDoc'
import type { Reading } from './transQuerySvc'
import { salesView, type SalesQuery } from './viewChoice'

/** All reject with a text for the screen. */
export interface SalesQuerySvc extends ChoosesDatabase {
  /** In the order of time. `bCreditPayment`: with the payments made later, each by its own time. */
  getSalesDetails(query: SalesQuery, bCreditPayment?: boolean): Promise<TransDocs['sale'][]>
  /** The same a page at a time, for more sales than fit into memory. */
  getSalesPages(query: SalesQuery, reading?: Reading & { bCreditPayment?: boolean }): AsyncIterable<TransDocs['sale'][]>
  /** @unused Any view of sales, with `isDetailRep` of the last getSalesDetails(). */
  getViewDocs(range: KeyRange, viewName: string): Promise<TransDocs['sale'][]>
  queryDocById(id: string): Promise<SaleDoc>
  /** @unused For databases whose views give the short form of sales. */
  getSalesDetRep(query: SalesQuery, bCreditPayment?: boolean): Promise<FlatSaleRow[]>
}

const DESIGN = 'all_sales_info'
const FAILURE = 'Please check input From/To/Type'

export function salesQuerySvc(services: Services): SalesQuerySvc {
  const { appState, computeUtils, loggerSvc, pouchQuerySvc, transQuerySvc } = services
  const { open, setDB } = databaseChoice(services)
  let isDetailRep: boolean | undefined

  function fail(error: unknown): never {
    loggerSvc.error('Sales Query::Query Failure')
    loggerSvc.error(error)
    throw FAILURE
  }

  async function orFailure<Result>(query: () => Promise<Result>): Promise<Result> {
    try {
      return await query()
    } catch (error) {
      fail(error)
    }
  }

  function getViewDocs(range: KeyRange, view: string): Promise<TransDocs['sale'][]> {
    const isDetailed = isDetailRep
    return orFailure(async () =>
      transQuerySvc.queryTransDocsByViewName(DESIGN, view, range, await open(), 'sale', isDetailed)
    )
  }

  return {
    setDB,
    getViewDocs,
    async getSalesDetails(query, bCreditPayment) {
      const { view, range } = salesView(query, appState.mergedConfigurationsData, bCreditPayment)
      if (!bCreditPayment) query.OutStanding = undefined
      isDetailRep = query.isDetailRep
      return getViewDocs(range, view)
    },
    async *getSalesPages(query, reading = {}) {
      const { view, range } = salesView(query, appState.mergedConfigurationsData, reading.bCreditPayment)
      try {
        yield* transQuerySvc.transDocPages(DESIGN, view, range, await open(), 'sale', { ...query, ...reading })
      } catch (error) {
        fail(error)
      }
    },
    queryDocById: id =>
      orFailure(
        async () => computeUtils.transformSaleDoc(await pouchQuerySvc.queryDocById(id, await open()), 'sale') as SaleDoc
      ),
    getSalesDetRep: (query, bCreditPayment) =>
      orFailure(async () => {
        const { view, range } = salesView(
          { ...query, OutStanding: false },
          appState.mergedConfigurationsData,
          bCreditPayment
        )
        const rows = await pouchQuerySvc.queryDocsByViewName(DESIGN, view, range, await open())
        return rows.map(({ value }) => flatSaleRow(value as string, bCreditPayment))
      })
  }
}
