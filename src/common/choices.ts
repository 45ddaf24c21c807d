/** The entries of a drop-down from their texts, in the order written: `{ All: '', Male: '0' }`. */
export const choices = <const Value>(valuesByLabel: Record<string, Value>) =>
  Object.entries(valuesByLabel).map(([label, value]) => ({ label, value }))
