import { decimalCount, decimalsIn, FEWEST_DECIMALS } from '../../../src/common/numbers/decimals'
import { roundFinely, sum } from '../../../src/common/numbers/rounding'
import type { SettingsDocument } from '../../settings/defaultSettings'
import type { Amounts } from '../../../src/transactions/money/breakups'

interface StoredBill {
  total: string
  /** Their taxes as JSON. */
  lines: { total: string; taxes: string }[]
}

/**
 * A stored bill is reckoned in the decimals that the shop had when it was made: those that give the total and the taxes
 * which stand in it.
 */
export function inItsDecimals<Answer extends { total: number; taxes: Amounts }>(
  { total, lines }: StoredBill,
  settings: SettingsDocument,
  reckon: (settings: SettingsDocument) => Answer
): Answer {
  const withDecimals = (decimalDigits: number) =>
    reckon({ ...settings, numberFormat: { ...settings.numberFormat, decimalDigits } })
  const taxes = lines.flatMap(line => Object.values(JSON.parse(line.taxes) as Amounts))
  const isAsStored = (answer: Answer) =>
    answer.total === Number(total) && sum(Object.values(answer.taxes), roundFinely) === sum(taxes, roundFinely)

  const today = decimalCount(settings.numberFormat.decimalDigits)
  const used = Math.max(0, ...[...taxes, ...lines.map(line => Number(line.total))].map(decimalsIn))
  for (const digits of new Set([today, used, FEWEST_DECIMALS])) {
    const answer = withDecimals(digits)
    if (isAsStored(answer)) return answer
  }
  return withDecimals(used || today)
}
