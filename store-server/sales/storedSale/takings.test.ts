import dayjs from 'dayjs'
import { expect, it, onTestFinished } from 'vitest'
import { signIn } from '../../../test/harness/testClient'
import { startStoreServer } from '../../storeServer'
import { joinFields, SALE_HEADER } from './transactionFields'

const sale = (sale_id: number, sale_time: dayjs.Dayjs, marks = {}) => ({
  _id: `sale_${sale_id}`,
  sale_id,
  sales_info: joinFields(SALE_HEADER, { sale_time: sale_time.valueOf(), total: 10 }),
  payments: '[]',
  ...marks
})

it("lists today's sales, also behind paper bills of the day before that were written later", async () => {
  const [today, yesterday] = [dayjs(), dayjs().subtract(1, 'day')]
  const paperBills = Array.from({ length: 250 }, (_, index) => sale(index + 5, yesterday))
  const maindb = [
    sale(1, yesterday),
    sale(2, today),
    sale(3, today, { bRejected: true }),
    sale(4, today, { deleted: '1' }),
    ...paperBills,
    sale(255, today)
  ]
  const server = await startStoreServer({ data: { maindb } })
  onTestFinished(server.close)
  const { manageData } = (await (await signIn(server))('get', 'sales/manageRestApi')).body
  expect(manageData).toMatchObject([{ sale_id: 255 }, { sale_id: 2 }])
})
