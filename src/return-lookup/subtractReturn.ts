import { entriesOf } from '../transactions/documents/fieldKinds'
import type { UnitNumbers } from '../transactions/documents/fieldOrders'
import type { AnyLine } from './foundRecords'
import type { LineQuantities } from './lineQuantities'
import { unitKey } from './stuckUnits'

/** Takes the lines of one earlier return off those of its sale or purchase. Changes them. */
export function getDocItemsAfterReturns(lines: AnyLine[], returned: AnyLine[], quantities: LineQuantities): void {
  for (const gone of returned) {
    const equal = lines.filter(line => isItemEqual(line, gone))
    // One batch may stand on two lines, at two prices.
    const line = equal.find(({ line }) => line === gone.line) ?? equal[0]
    if (!line) throw 'Items Not Found'
    quantities.setBaseUnits(line, quantities.inBaseUnits(line) - quantities.inBaseUnits(gone))
    for (const unit of entriesOf(gone.uniqueDetails)) removeUniqueDetails(line, unit)
  }
}

/** Purchase lines have no numbers of their own, so only their batches are compared. */
const isItemEqual = (line: AnyLine, returned: AnyLine) =>
  line.stockKey === returned.stockKey &&
  (!line.serialnumber || line.serialnumber === returned.serialnumber) &&
  entriesOf(line.imeiNumbers).join() === entriesOf(returned.imeiNumbers).join()

function removeUniqueDetails(line: AnyLine, gone: UnitNumbers): void {
  line.uniqueDetails = entriesOf(line.uniqueDetails).filter(unit => unitKey(unit) !== unitKey(gone))
}
