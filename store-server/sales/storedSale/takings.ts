import dayjs from 'dayjs'
import { decimalsIn, withDecimals } from '../../../src/common/numbers/decimals'
import { roundFinely, sum } from '../../../src/common/numbers/rounding'
import { keptOf } from '../../../src/transactions/money/settlement'
import type { CallContext } from '../../restCalls'
import { listedTime } from '../delivery/deliveryOrders'
import { parsed, storedPayments } from './reopenSale'
import type { SaleDocument } from './saleDocument'
import { SALE_HEADER, splitFields } from './transactionFields'

/** The sales that count, the newest first. */
export async function countingSales({ maindb }: CallContext) {
  return (await maindb.list<SaleDocument>('sale'))
    .filter(({ bRejected }) => !bRejected)
    .map(stored => ({ stored, header: splitFields(SALE_HEADER, stored.sales_info) }))
    .map(sale => ({ ...sale, time: Number(sale.header.sale_time) }))
    .sort((one, other) => other.time - one.time || other.stored.sale_id - one.stored.sale_id)
}

/** Today's sales, and what was taken for them by each way of paying. */
export async function takings(context: CallContext) {
  const digits = Number(context.settings.numberFormat.decimalDigits)
  const [start, end] = [dayjs().startOf('day').valueOf(), dayjs().endOf('day').valueOf()]
  const sales = (await countingSales(context)).filter(({ time }) => time >= start && time <= end)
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
