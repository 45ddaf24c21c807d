import { decimalCount, decimalsIn, FEWEST_DECIMALS } from '../../../src/common/numbers/decimals'
import type { SettingsDocument } from '../../settings/defaultSettings'
import type { Amounts } from '../../../src/transactions/money/breakups'

interface StoredBill {
  total: string
  /** Their taxes as JSON. */
  lines: { total: string; taxes: string }[]
}

/**
 * A stored bill is reckoned in the decimals that the shop had when it was made. Its lines tell them, unless their
 * amounts end with zeros: 12.5 may be 12.50, and 12 anything. Then its total shows whether the guess was right.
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
  const today = decimalCount(settings.numberFormat.decimalDigits)
  const likely = used === 1 && today !== 1 ? FEWEST_DECIMALS : used || today
  const answer = withDecimals(likely)
  return likely === used || answer.total === Number(total) ? answer : withDecimals(used)
}
