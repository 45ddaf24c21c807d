import dayjs from 'dayjs'
import { decimalsFor, withDecimals } from '../../../src/common/numbers/decimals'
import { roundFinely, sum } from '../../../src/common/numbers/rounding'
import { keptOf } from '../../../src/transactions/money/settlement'
import { documentsWithIds, READ_AT_ONCE } from '../../documentStore'
import type { CallContext } from '../../restCalls'
import { listedTime } from '../delivery/deliveryOrders'
import { parsed, storedPayments } from './reopenSale'
import type { SaleDocument } from './saleDocument'
import { SALE_HEADER, splitFields } from './transactionFields'

/** Those of all time that count, the newest first. */
export const allSales = async ({ maindb }: CallContext) => countingSales(await maindb.list<SaleDocument>('sale'))

/** A bill may be written later, or with another date, than its number says. */
const MOST_IN_BETWEEN = 500

/** Read from the newest number back: with the years, there are too many to look through. */
async function salesOfToday({ maindb, shop }: CallContext) {
  const now = Date.now()
  const found: SaleDocument[] = []
  let number = (await maindb.nextNumber('sale')) - 1
  for (let inBetween = 0; number > 0 && inBetween < MOST_IN_BETWEEN; number -= READ_AT_ONCE) {
    const keys = Array.from({ length: Math.min(number, READ_AT_ONCE) }, (_, index) => `sale_${number - index}`)
    const stored = await documentsWithIds<SaleDocument>(shop.databases.replicated.maindb, keys)
    const ofToday = stored.filter(({ sales_info }) =>
      dayjs(Number(splitFields(SALE_HEADER, sales_info).sale_time)).isSame(now, 'day')
    )
    found.push(...ofToday)
    inBetween = ofToday.length ? 0 : inBetween + READ_AT_ONCE
  }
  return countingSales(found)
}

function countingSales(sales: SaleDocument[]) {
  return sales
    .filter(({ bRejected, deleted }) => !bRejected && !deleted)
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
      amount_due: withDecimals(Number(header.total), decimalsFor(Number(header.total), digits))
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
