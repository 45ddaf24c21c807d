import { decimalsIn } from '../../../src/common/numbers/decimals'
import type { SettingsDocument } from '../../settings/defaultSettings'
import type { Amounts } from '../../../src/transactions/money/breakups'

interface StoredBill {
  total: string
  /** Their taxes as JSON. */
  lines: { total: string; taxes: string }[]
}

/**
 * A stored bill is reckoned in the decimals that the shop had when it was made. Its lines tell them, unless all their
 * amounts are whole: then the shop's present ones may have been those too.
 */
export function inItsDecimals<Answer extends { total: number }>(
  { total, lines }: StoredBill,
  settings: SettingsDocument,
  reckon: (settings: SettingsDocument) => Answer
): Answer {
  const withDecimals = (decimalDigits: number) =>
    reckon({ ...settings, numberFormat: { ...settings.numberFormat, decimalDigits } })
  const amounts = lines.flatMap(line => [Number(line.total), ...Object.values(JSON.parse(line.taxes) as Amounts)])
  const used = Math.max(0, ...amounts.map(decimalsIn))
  if (used) return withDecimals(used)
  const answer = withDecimals(Number(settings.numberFormat.decimalDigits))
  return answer.total === Number(total) ? answer : withDecimals(0)
}
