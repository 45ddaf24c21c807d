/** Reports of a shop with 104,000 sales in a year, from "Submit" to the drawn screen. */
import type { Page } from 'playwright-core'
import { MENUS } from '../../src/reports/table/reportTable'
import { idOf, indexEntry } from '../../src/transactions/transactionIndex/indexEntry'
import { DAY_MS } from '../../store-server/demoData/dates'
import type { StoredDocument } from '../../store-server/documents'
import type { BenchRow, Measurement } from './setup/bench'
import { memoryGauge, readTime, runReport, type Asked } from './setup/reportRuns'

/**
 * Runs the reports of the big shop one after the other and sets their times beside plain reads of
 * the same documents. Short reports come first, then those of a month and a year and of the stock,
 * and the memory figures last. The timed reports go through one function that also remembers the
 * longest task seen so far, so the row for it has to be built after them. The memory figures end
 * with a logout, to see what remains.
 */
const PERIODS = { 'a month': 30, 'a year': 366 }
/**
 * The menus are taken by their place, so a new order in MENUS would silently change which reports
 * are measured.
 */
const [GRAPHS, SUMMARIES, DETAILED, STOCK] = MENUS

const measure: Measurement = async ({ bigDevice }) => {
  const { page, documents, startWork } = await bigDevice()
  await startWork()
  const sales = timesOfSales(documents)
  let longest = { figure: 'Reports: longest task (ms)', value: 0 }
  // Besides returning the time, this keeps the longest task of the reports so far, together with
  // the menu, entry and days it came from. Reports run for the memory figures do not pass through
  // here.
  const timeOf = async (asked: Asked) => {
    const { time, longestTask } = await runReport(page, asked)
    const figure = `Reports: longest task, in ${asked.menu.title}, "${asked.entry}", ${asked.days ?? 0} days (ms)`
    if (longestTask > longest.value) longest = { figure, value: longestTask }
    return time
  }
  // The entries are awaited in order. Spread before the two groups of reports, longest would still
  // hold its starting value of 0.
  return [
    ...(await quickReports(timeOf)),
    ...(await longReports(page, sales, timeOf)),
    { ...longest, limit: 100 },
    ...(await memoryRows(page))
  ]
}

export default measure

type TimeOf = (asked: Asked) => Promise<number>
/**
 * From the id of a sale's document to its time, which longReports compares with the start of a
 * period.
 */
type SaleTimes = Map<string, number>

/**
 * Documents without an index entry drop out, and of the others only those whose type begins with
 * "sale" stay.
 */
function timesOfSales(documents: readonly StoredDocument[]): SaleTimes {
  const entries = documents.flatMap(document => indexEntry(document) ?? [])
  return new Map(entries.filter(({ type }) => type.startsWith('sale')).map(entry => [idOf(entry), entry.time]))
}

async function quickReports(timeOf: TimeOf): Promise<BenchRow[]> {
  const ofDay: number[] = []
  for (const menu of [GRAPHS, SUMMARIES, DETAILED]) {
    // Entries without a method, or flagged as needing a customer or an employee, are left out,
    // because this loop passes no choice along.
    for (const { entry } of menu.reports.filter(
      ({ method, flags }) => method && !flags.includes('showCust') && !flags.includes('showEmp')
    ))
      ofDay.push(await timeOf({ menu, entry, days: 1 }))
  }
  // Fifty years, 18,250 days, serve as "all time".
  const customers = { menu: DETAILED, entry: 'Customers', days: 50 * 365 }
  return [
    { figure: 'Reports of a day, worst (ms)', value: Math.max(...ofDay), limit: 200 },
    {
      figure: 'Report of one of 20,000 customers, all time (ms)',
      value: await timeOf({ ...customers, choice: ['Customer', '·'] }),
      limit: 200
    },
    {
      figure: 'Report of all visitors (ms)',
      value: await timeOf({ ...customers, choice: ['Report Type', 'Otp Verified'] }),
      limit: 200
    }
  ]
}

async function longReports(page: Page, sales: SaleTimes, timeOf: TimeOf): Promise<BenchRow[]> {
  const rows: BenchRow[] = []
  for (const [period, days] of Object.entries(PERIODS)) {
    // The period begins at midnight and not at the present hour: a month reaches back 30 days from
    // the start of today.
    const since = new Date().setHours(0, 0, 0, 0) - days * DAY_MS
    // The baseline reads by id just the sales of this period, so it grows with the period as the
    // report does.
    const baseline = await readTime(
      page,
      [...sales].flatMap(([id, time]) => (time >= since ? id : []))
    )
    // The factor allows for the work beyond reading, and the fixed 150 ms keep a small baseline
    // from giving too tight a limit. With a baseline of 400 ms and a factor of 1.5 the limit is
    // 750 ms.
    for (const [menu, entry, factor] of [
      [SUMMARIES, 'Sale', 1.5],
      [SUMMARIES, 'Items', 2],
      [SUMMARIES, 'Taxes', 2],
      [DETAILED, 'Sale', 2]
    ] as const) {
      const value = await timeOf({ menu, entry, days })
      rows.push({
        figure: `${menu.title}, "${entry}", ${period} (ms)`,
        value,
        baseline,
        limit: factor * baseline + 150
      })
    }
  }
  // Two documents are read for each item, so 50,000 items make 100,000 ids.
  const items = await page.evaluate(() => client.itemDataSvc.getAllItemIds())
  const baseline = await readTime(
    page,
    items.flatMap(id => [`item_${id}`, `inventory_${id}`])
  )
  for (const { entry } of STOCK.reports)
    rows.push({
      figure: `"${entry}", 50,000 items (ms)`,
      value: await timeOf({ menu: STOCK, entry }),
      baseline,
      limit: 1.3 * baseline
    })
  return rows
}

async function memoryRows(page: Page): Promise<BenchRow[]> {
  const gauge = await memoryGauge(page)
  const forget = () => page.evaluate(() => client.appEvents.emit('appLogOut'))
  // A report of one day runs first, outside the gauge. Each figure thus starts after the same
  // small report, whatever was measured before it.
  async function addedBy(asked: Asked): Promise<number> {
    await runReport(page, { menu: SUMMARIES, entry: 'Sale', days: 1 })
    return gauge.mostAddedDuring(() => runReport(page, asked))
  }

  const days = PERIODS['a year']
  const rows: BenchRow[] = [
    {
      figure: "Memory during a year's summary of items (MB)",
      value: await addedBy({ menu: SUMMARIES, entry: 'Items', days }),
      limit: 30
    },
    {
      figure: 'Memory of the inventory summary (MB)',
      value: await addedBy({ menu: STOCK, entry: 'Inventory summary' }),
      limit: 50
    }
  ]
  // evaluateHandle leaves the parsed sales in the page. With evaluate they would be serialised and
  // sent to this process, which would add memory of its own.
  const baseline = await gauge.mostAddedDuring(() =>
    page.evaluateHandle(start_date => client.salesQuerySvc.getSalesDetails({ start_date }), Date.now() - 30 * DAY_MS)
  )
  // Both readings for "left of it" follow a logout, so they compare like with like: 120 MB before
  // and 130 MB after make 10 MB, within the limit of 15.
  await forget()
  const before = await gauge.inUse()
  const value = await addedBy({ menu: DETAILED, entry: 'Sale', days })
  await forget()
  return [
    ...rows,
    { figure: "Memory of a year's detailed sales; a month's parsed sales (MB)", value, baseline, limit: 150 },
    { figure: 'Left of it after the logout (MB)', value: (await gauge.inUse()) - before, limit: 15 }
  ]
}
