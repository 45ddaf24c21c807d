import type { ShopOnPaper } from '../paper/shopOnPaper'
import type { PrintedCreditPayment } from '../printRecords'
import { letterhead, line, mainLine, negated, present, type Sheet } from './sheet'

export function creditSheet(payment: PrintedCreditPayment, shop: ShopOnPaper): Sheet {
  const { figure, money, price, settings } = shop
  const { company, contact } = letterhead(shop)
  const person = payment.customer ?? payment.supplier
  return {
    company: company && `company: ${company}`,
    contact,
    title: 'Credit Receipt',
    facts: present(
      line(payment.customer ? 'Customer' : 'Supplier', present(person?.first_name, person?.last_name).join(' ')),
      payment.paymentId && line('Payment Id:', payment.paymentId),
      line('Employee:', payment.employee)
    ),
    totals: [
      line('Previous Credit Amount:', figure(payment.balanceCredit)),
      line('Amount Paid:', price(payment.paidAmount)),
      ...Object.entries(payment.payments ?? {}).map(([type, amount]) => line(type, money(negated(amount)))),
      mainLine('Current Credit Amount:', price(payment.currentCreditAmt))
    ],
    notes: present(settings.returnPolicy?.policyMessage, payment.comment)
  }
}
