/** @unused The GST returns of a period: 1 of its sales, 2 of its purchases. */
import type { Services } from '../../core/services'

export type Gstr1 = Record<'getGSTR1' | 'getGSTR2', (parameters: object) => Promise<unknown>>

export function gstr1({ reportsServerApis }: Services): Gstr1 {
  return { getGSTR1: reportsServerApis.getGstr1ReportApi, getGSTR2: reportsServerApis.getGstr2ReportApi }
}
