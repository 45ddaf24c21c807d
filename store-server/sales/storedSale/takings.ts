import dayjs from 'dayjs'
import { decimalsIn, withDecimals } from '../../../src/common/numbers/decimals'
import { roundFinely, sum } from '../../../src/common/numbers/rounding'
import { keptOf } from '../../../src/transactions/money/settlement'
import type { CallContext } from '../../restCalls'
import { listedTime } from '../delivery/deliveryOrders'
import { parsed, storedPayments } from './reopenSale'
import type { SaleDocument } from './saleDocument'
import { SALE_HEADER, splitFields } from './transactionFields'

/** Those of all time that count, the newest first. */
export const allSales = async ({ maindb }: CallContext) => countingSales(await maindb.list<SaleDocument>('sale'))

const SALES_BY_TIME = 'all_sales_info/all_sale_time'

/** Brings their view up to date, which takes minutes when a shop with years of sales does it for the first time. */
export const indexSales = (maindb: PouchDB.Database) => maindb.query(SALES_BY_TIME, { limit: 0 })

/** By their view: with the years, there are too many to look through. */
async function salesOfToday({ shop }: CallContext) {
  const period = { startkey: dayjs().startOf('day').valueOf(), endkey: dayjs().endOf('day').valueOf() }
  const { rows } = await shop.databases.replicated.maindb.query<SaleDocument>(SALES_BY_TIME, {
    ...period,
    include_docs: true
  })
  return countingSales(rows.flatMap(({ doc }) => (doc as SaleDocument | undefined) ?? []))
}

function countingSales(sales: SaleDocument[]) {
  return sales
    .filter(({ bRejected }) => !bRejected)
    .map(stored => ({ stored, header: splitFields(SALE_HEADER, stored.sales_info) }))
    .map(sale => ({ ...sale, time: Number(sale.header.sale_time) }))
    .sort((one, other) => other.time - one.time || other.stored.sale_id - one.stored.sale_id)
}

/** Today's sales, and what was taken for them by each way of paying. */
export async function takings(context: CallContext) {
  const digits = Number(context.settings.numberFormat.decimalDigits)
  const sales = await salesOfToday(context)
  const payments = sales.flatMap(({ stored }) => storedPayments(stored)).filter(({ dp }) => !dp)
  return {
    manageData: sales.map(({ stored, header, time }) => ({
      sale_id: stored.sale_id,
      sale_time: listedTime(time),
      customer_name: header.customer || (parsed<{ name: string }>(header.wcInfo)?.name ?? ''),
      amount_due: withDecimals(Number(header.total), Math.max(digits, decimalsIn(Number(header.total))))
    })),
    rowtotal: sum(
      sales.map(({ header }) => Number(header.total)),
      roundFinely
    ),
    paysummary: [...new Set(payments.map(({ payment_type }) => payment_type))].map(payment_type => {
      const kept = payments.filter(payment => payment.payment_type === payment_type).map(keptOf)
      return { payment_type, payment_amount: sum(kept, roundFinely), count: kept.length }
    })
  }
}
