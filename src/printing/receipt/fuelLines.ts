/*
 * Turns one fuel sale into a fixed list of labelled lines. Unlike other parts of the receipt, a
 * missing value doesn't remove its line.
 */
import { printedDate, text, type LabelledValue, type Receipt } from './receipt'
import type { FuelSale } from './receiptSale'

export function fuelLines(fuel: FuelSale, figure: Receipt['figure']): LabelledValue[] {
  const lines: [label: string, value: string][] = [
    ['Bill No.', text(fuel.billNo)],
    ['Transac.ID', text(fuel.transacID)],
    ['Vehicle No.', fuel.vehicleNo || 'NotEntered'],
    ['Date', printedDate(fuel.date, 'DD.MM.YY')],
    ['Time', text(fuel.time)],
    ['Pump ID', text(fuel.pumpID)],
    ['Nozzle No.', text(fuel.nozzelNo)],
    ['Fuel Type', text(fuel.name)],
    ['Density', withUnit(fuel.density, 'kg/m3')],
    ['Preset val.', withCurrency(wholeAmount(fuel.preset_value))],
    ['Rate', withCurrency(figure(fuel.price))],
    ['Sale', withCurrency(figure(fuel.discounted_total))],
    ['Volume', withUnit(fuel.quantity, 'Lts.')]
  ]
  // A missing value leaves the colon alone.
  return lines.map(([label, value]) => ({ label, value: `:${value}` }))
}

/**
 * The unit goes only with a value: a density of 0 gives "0kg/m3", a missing one stays empty.
 */
const withUnit = (value: string | number | undefined, unit: string) => text(value) && `${value}${unit}`
const withCurrency = (amount: string) => amount && `Rs.${amount}`
/**
 * Rounds to whole units with commas: 1234.5 becomes "1,235".
 */
const wholeAmount = (amount?: number) => (amount === undefined ? '' : Math.round(amount).toLocaleString('en-US'))
