/*
 * Tests how expense totals reach the categories and how seldom they are asked for. The first test
 * saves through the server calls on a signed-in device and waits for the totals to arrive. The
 * second puts a promise in place of the request and moves a fake clock, so that it can count the
 * requests.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { noteFault } from '../../../test/harness/faults'
import { signedInDevice } from '../../../test/harness/openScreen'
import { createTestServices } from '../../../test/harness/testServices'

afterEach(() => void vi.useRealTimers())

it("puts the year's expenses on their categories, and keeps no expense as a category", async () => {
  const { expensesDataSvc, expensesServerApis } = (await signedInDevice({ shop: { data: {}, plain: noteFault } }))
    .services
  // The third expense lies a millisecond before the year begins: the totals leave it out, but the
  // plain list below has all three.
  const date = expensesDataSvc.getCurrentSessionYear().startDate.getTime()
  await expensesServerApis.saveExpenseCategory({ name: 'Rent' })
  for (const [amount, day] of [
    [10.5, date],
    [2, date],
    [99, date - 1]
  ])
    await expensesServerApis.saveExpense({ categoryId: 1, amount, date: day })
  await vi.waitFor(() => expect(expensesDataSvc.getSummary()).toEqual({ count: 2, total: 12.5 }))
  expect(expensesDataSvc.getAllDocs()).toMatchObject([{ _id: 'exc_1', name: 'Rent', count: 2, total: 12.5 }])
  expect(await expensesServerApis.getExpenses({})).toHaveLength(3)
  await expect(expensesServerApis.saveExpense({ categoryId: 2, amount: 1, date })).rejects.toMatchObject({
    status: 400
  })
})

it('asks once for ten changes, and never twice at a time', async () => {
  // The last day of a financial year that began in April 2025; months count from 0.
  vi.useFakeTimers({ now: new Date(2026, 2, 31) })
  const { expensesDataSvc, expensesServerApis } = createTestServices()
  let fail = () => {}
  const ask = vi
    .spyOn(expensesServerApis, 'getExpensesForCatArr')
    .mockReturnValue(new Promise((_, reject) => (fail = reject)))
  for (let change = 0; change < 10; change++) expensesDataSvc.fillExpenses()
  await vi.advanceTimersByTimeAsync(1000)
  // While the first request is open, the timer only sets itself again.
  expensesDataSvc.fillExpenses()
  await vi.advanceTimersByTimeAsync(5000)
  expect(ask.mock.calls).toMatchObject([
    [{ startDate: String(+new Date(2025, 3, 1)), endDate: String(+new Date(2026, 2, 31)) }]
  ])
  // The failure ends the wait, so the change made meanwhile gets its request.
  fail()
  await vi.advanceTimersByTimeAsync(5000)
  expect(ask).toHaveBeenCalledTimes(2)
})
