/** What one supplier has delivered, found among the stored purchases of a big shop. */
import dayjs from 'dayjs'
import { readThrough, replica } from './dues'
import { measured, services, type Measured } from './measures'

export const readAllPurchases = (): Promise<Measured> => measured(() => readThrough(replica(), 'receiving'))

export async function askHistory(selectedSupplier: number): Promise<{ time: number; count: number }> {
  const period = { start_date: dayjs().subtract(1, 'month').toDate(), end_date: new Date() }
  const start = performance.now()
  const { length } = await services.recQuerySvc.getReceivingsDetails({ ...period, sale_type: 'all', selectedSupplier })
  return { time: performance.now() - start, count: length }
}
