import type { CustomerDocument } from '../../documents'
import { refuse } from '../../refusal'
import type { CallContext } from '../../restCalls'
import { customerOfSale } from './customerOfSale'
import { creditOf, SALE_ON_CREDIT, type OpenSale } from './openSale'
import { addPayment, checkCredit, paymentOptions } from './payments'
import { asNumber, asText } from '../../input'
import { amountsOf, roundingOf } from './saleAnswer'

export async function setCustomer(
  sale: OpenSale,
  request: { customer_id?: unknown },
  context: CallContext
): Promise<void> {
  const customer_id = asNumber(request.customer_id)
  const customer = customer_id && (await context.maindb.get<CustomerDocument>(`customer_${customer_id}`))
  if (customer_id && (!customer || customer.deleted)) refuse('This customer was deleted in the meantime.')
  if (!customer_id && creditOf(sale.payments))
    refuse(`The sale has a payment "${SALE_ON_CREDIT}". Cancel payment and try again.`)
  sale.customer_id = customer_id
  await checkCreditOfSale(sale, context)
}

export function setBillDiscount(
  sale: OpenSale,
  request: { value?: unknown; bPercent?: unknown },
  { settings }: CallContext
): void {
  const value = asNumber(request.value) ?? 0
  const bPercent = request.bPercent !== false
  const { fullPrice, totalBeforeBillDiscount } = amountsOf(sale, settings)
  const base = settings.salesConfig.discountMethod === 'onTotal' ? totalBeforeBillDiscount : fullPrice
  if (value < 0 || value > (bPercent ? 100 : Math.abs(base)))
    refuse(bPercent ? 'Invalid discount percent' : 'Invalid discount Amount')
  sale.billDiscount = value ? { value, bPercent } : undefined
}

export async function pay(
  sale: OpenSale,
  request: { payment_type?: unknown; amount_tendered?: unknown; ref_no?: unknown },
  context: CallContext
): Promise<void> {
  const payment_type = asText(request.payment_type)
  if (!(payment_type in paymentOptions(context.settings))) refuse(`This shop takes no payment by "${payment_type}".`)
  const round = roundingOf(context.settings)
  const amount = round(Math.abs(asNumber(request.amount_tendered) ?? 0))
  if (!amount) return
  const ref_no = asText(request.ref_no)
  addPayment(
    sale,
    { payment_type, payment_amount: sale.mode === 'return' ? -amount : amount, ...(ref_no && { ref_no }) },
    round
  )
  await checkCreditOfSale(sale, context)
}

/** Some clients escape the blanks of "Sale on credit" twice. */
export function cancelPayment(sale: OpenSale, { payment_id }: { payment_id?: unknown }): void {
  const payment_type = asText(payment_id).replaceAll('%20', ' ')
  sale.payments = sale.payments.filter(payment => payment.payment_type !== payment_type)
}

async function checkCreditOfSale(sale: OpenSale, { maindb, settings }: CallContext): Promise<void> {
  checkCredit(sale, amountsOf(sale, settings).total, await customerOfSale(sale, maindb), roundingOf(settings))
}
