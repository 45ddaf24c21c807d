/*
 * Gives the length of a list and counts a null or missing one as 0.
 */
import type { Services } from '../app/services'

export interface HelperSvc {
  getArrayLength(list?: readonly unknown[] | null): number
}

export function helperSvc(_services: Services): HelperSvc {
  return { getArrayLength: list => list?.length ?? 0 }
}
