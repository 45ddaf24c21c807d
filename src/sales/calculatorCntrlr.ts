import type { Services } from '../core/services'
import { createCalculator, type Calculator } from '../till/calculator'

export interface CalculatorScreen {
  calculator: Calculator
}

export function calculatorCntrlr(screen: CalculatorScreen, { GOBACK }: Services): void {
  screen.calculator = createCalculator()
  GOBACK.backButtonHandle()
}
