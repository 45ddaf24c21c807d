/** A pocket calculator: it works from left to right, and "=" repeats. */
import { reactive } from 'vue'

/**
 * Each key's name is also the calculator method that it becomes. Percent is a discount on the
 * total: 200 and 10 give 200 - 20 = 180.
 */
const OPERATIONS = {
  add: { token: '+', apply: (total: number, value: number) => total + value },
  subtract: { token: '-', apply: (total: number, value: number) => total - value },
  multiply: { token: '*', apply: (total: number, value: number) => total * value },
  divide: { token: '/', apply: (total: number, value: number) => total / value },
  DiscBtn: { token: '/100', apply: (total: number, percent: number) => total - (total * percent) / 100 }
}

type Operation = keyof typeof OPERATIONS

export interface Calculator extends Record<Operation, () => void> {
  /** The calculation as it was typed. */
  theOutput: string
  /** The number being typed, or the last result. */
  output: string
  updateOutput(digit: number): void
  updateDot(): void
  calculate(): void
  clear(): void
}

export function createCalculator(): Calculator {
  let newNumber = true
  let runningTotal: number | undefined
  // Undefined means that nothing was typed since the last operation or result, which differs from
  // a typed 0.
  let pendingValue: number | undefined
  let pendingOperation: Operation | undefined
  // Kept after "=" together with `lastValue`, so that pressing it again can repeat the step: 5-5=
  // gives 0, and the next = gives -5.
  let lastOperation: Operation | undefined
  let lastValue = 0

  function type(display: string, key: string): void {
    // After "=" the line holds the result, which is no part of the new number.
    if (newNumber && !pendingOperation) calculator.theOutput = ''
    calculator.theOutput += key
    calculator.output = display
    pendingValue = Number(display)
    newNumber = false
  }

  // Closes a step: shows the total and readies the next number. Division by zero gives Infinity,
  // shown as Error.
  function showTotal(next?: Operation): void {
    const total = runningTotal ?? 0
    calculator.output = Number.isFinite(total) ? String(total) : 'Error'
    pendingOperation = next
    pendingValue = undefined
    newNumber = true
  }

  const keyOf = (operation: Operation) => () => {
    // A second operation in a row has no number to apply, so it only replaces the pending one:
    // 2+*3= gives 6.
    if (pendingValue !== undefined) {
      runningTotal =
        runningTotal !== undefined && pendingOperation
          ? OPERATIONS[pendingOperation].apply(runningTotal, pendingValue)
          : pendingValue
    }
    calculator.theOutput += OPERATIONS[operation].token
    showTotal(operation)
  }

  // Must run before `showTotal`, which clears the pending operation and value used here.
  function result(): number {
    if (pendingValue !== undefined) lastValue = pendingValue
    if (pendingOperation) {
      lastOperation = pendingOperation
      return OPERATIONS[pendingOperation].apply(runningTotal ?? 0, pendingValue ?? 0)
    }
    if (lastOperation && runningTotal !== undefined) return OPERATIONS[lastOperation].apply(runningTotal, lastValue)
    // Nothing is left to repeat on a number that stands alone.
    lastOperation = undefined
    return pendingValue ?? runningTotal ?? 0
  }

  const calculator: Calculator = reactive({
    theOutput: '',
    output: '0',
    // A leading 0 is replaced, not extended: 005 shows 5 while the line keeps 005.
    updateOutput: (digit: number) =>
      type(`${newNumber || calculator.output === '0' ? '' : calculator.output}${digit}`, String(digit)),
    updateDot() {
      if (newNumber) type('0.', '.')
      else if (!calculator.output.includes('.')) type(`${calculator.output}.`, '.')
    },
    add: keyOf('add'),
    subtract: keyOf('subtract'),
    multiply: keyOf('multiply'),
    divide: keyOf('divide'),
    DiscBtn: keyOf('DiscBtn'),
    calculate() {
      runningTotal = result()
      showTotal()
      // The line now starts from the result, so 2+3= followed by *2 reads 5*2.
      calculator.theOutput = calculator.output
    },
    clear() {
      // Without a total, `result` has nothing to repeat, so = after C gives 0.
      runningTotal = undefined
      showTotal()
      calculator.theOutput = ''
    }
  })
  return calculator
}
