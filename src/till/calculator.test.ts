/*
 * Types each row's keys one at a time into a new calculator and compares both displays at the end.
 */
import { expect, it } from 'vitest'
import { createCalculator } from './calculator'

/**
 * Every character that is not listed here is typed as a digit.
 */
const KEYS = {
  '+': 'add',
  '-': 'subtract',
  '*': 'multiply',
  '/': 'divide',
  '%': 'DiscBtn',
  '.': 'updateDot',
  '=': 'calculate',
  C: 'clear'
} as const

// Rows with '==' show the repeat: 200%10 gives 180, and the second '=' takes 10 percent off that,
// 162.
it.each([
  ['2+3*4=', '20', '20'],
  ['5*0+3=', '3', '3'],
  ['5-5-3-1=', '-4', '-4'],
  ['5-5==', '-5', '-5'],
  ['8+2==', '12', '12'],
  ['200%10', '10', '200/10010'],
  ['200%10==', '162', '162'],
  ['.5', '0.5', '.5'],
  ['1.2.5', '1.25', '1.25'],
  ['+', '0', '+'],
  ['005', '5', '005'],
  ['5=', '5', '5'],
  ['8*=', '0', '0'],
  ['8/0=', 'Error', 'Error'],
  ['8/0=2+1=', '3', '3'],
  ['2+3=7', '7', '7'],
  ['2+3=7*2=', '14', '14'],
  ['2+3=*2', '2', '5*2'],
  ['8+2=C=', '0', '0']
])('%s shows %s under the line %s', (keys, output, theOutput) => {
  const calculator = createCalculator()
  for (const key of keys) {
    if (key in KEYS) calculator[KEYS[key as keyof typeof KEYS]]()
    else calculator.updateOutput(Number(key))
  }
  expect(calculator).toMatchObject({ output, theOutput })
})
