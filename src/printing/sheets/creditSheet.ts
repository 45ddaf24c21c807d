import { dateTimeText } from '../../common/numbers/dates'
import { debtorName } from '../../people/fullName'
import type { ShopOnPaper } from '../paper/shopOnPaper'
import type { PrintedCreditPayment } from '../printRecords'
import { letterhead, line, mainLine, negated, present, type Sheet, type SheetTotal } from './sheet'

/** As the screen shows it. */
export function creditSheet(payment: PrintedCreditPayment, shop: ShopOnPaper): Sheet {
  const { figure, price, settings } = shop
  const { company, contact } = letterhead(shop)
  return {
    company: company && `company: ${company}`,
    contact,
    title: 'Credit Receipt',
    facts: present(
      line(payment.customer ? 'Customer' : 'Supplier', debtorName(payment)),
      payment.paymentId && line('Payment Id:', payment.paymentId),
      line('Employee:', payment.employee)
    ),
    totals: totals(payment, shop, figure, price),
    notes: present(settings.returnPolicy?.policyMessage, payment.comment)
  }
}

/** For the customer to keep: it has the day, and all amounts are written alike. */
export function printedCreditSheet(payment: PrintedCreditPayment, shop: ShopOnPaper): Sheet {
  return {
    ...creditSheet(payment, shop),
    ...letterhead(shop),
    subtitles: [dateTimeText(new Date(), shop.settings)],
    totals: totals(payment, shop, shop.money, shop.money)
  }
}

type AmountText = (amount?: number) => string

function totals(
  { balanceCredit, currentCreditAmt, paidAmount, payments = {} }: PrintedCreditPayment,
  { money }: ShopOnPaper,
  owed: AmountText,
  price: AmountText
): SheetTotal[] {
  return [
    line('Previous Credit Amount:', owed(balanceCredit)),
    line('Amount Paid:', price(paidAmount)),
    ...Object.entries(payments).map(([type, amount]) => line(type, money(negated(amount)))),
    mainLine('Current Credit Amount:', price(currentCreditAmt))
  ]
}
