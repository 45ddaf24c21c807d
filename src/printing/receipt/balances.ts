/** Below the taxes: what the buyer owes, and where the shop can be paid. */
import { SALE_ON_CREDIT } from '../../transactions/documents/creditPayments'
import type { LabelledValue, Receipt } from './receipt'

/**
 * Each payment on credit gets its own current and total row. Credits of 100 and 50 with 200 owed
 * before give the current rows 100 and 50, the previous 200, then the totals 300 and 250.
 */
export function creditRows({ invoice, sale, figure }: Receipt): LabelledValue[] {
  if (!invoice.showCreditDetail) return []
  const credits = (sale.payments ?? [])
    .filter(payment => payment.payment_type === SALE_ON_CREDIT)
    .map(payment => payment.payment_amount ?? 0)
  const current = credits.map(amount => ({ label: 'Current Credit Balance ', value: figure(amount) }))
  const { credit_balance: previous = 0 } = sale
  // Only null ends up here: a missing balance has become 0 above and still prints its row and the
  // totals.
  if (previous === null) return current
  return [
    ...current,
    { label: 'Previous Credit Balance ', value: figure(previous) },
    ...credits.map(amount => ({ label: 'Total Credit Balance ', value: figure(amount + previous) }))
  ]
}

/** A row without a value is one text across the table. */
export interface BankRow extends Partial<LabelledValue> {
  isHeading?: boolean
}

export function bankRows({ invoice, settings }: Receipt): BankRow[] {
  if (!invoice.showBankDetails) return []
  const { company, bank, bankBranch, bankIFSC, bankAC, bankExtraInfo } = settings.ownersInfo ?? {}
  const fields: [string, string | undefined][] = [
    ['Name', company],
    ['Bank ', bank],
    ['Branch ', bankBranch],
    ['IFSC CODE', bankIFSC],
    ['A/C No. ', bankAC]
  ]
  // The heading needs both bank and account number, but fields that are filled in print without
  // it. The extra text comes last, as a row without a value.
  return [
    ...(bank && bankAC ? [{ label: 'Bank Details:', isHeading: true }] : []),
    ...fields.filter(([, value]) => value).map(([label, value]) => ({ label, value: `: ${value}` })),
    ...(bankExtraInfo ? [{ label: bankExtraInfo }] : [])
  ]
}
