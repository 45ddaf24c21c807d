/*
 * Opens the report screens by tile, by menu and by address, and waits in them for a row or a drawn
 * chart. Sales and purchases are made directly at the store server where a test needs fresh
 * figures, and the device has to catch up before it can show them. The menus, reports and screen
 * names come from the app's own tables, so an entry added there is tested without a change here.
 * The last test has a shop of its own, because it closes the server.
 */
import { readFile } from 'node:fs/promises'
import { describe, expect, it } from 'vitest'
import { screenStates, type StateName } from '../../src/core/screenStates'
import { MENUS, REPORTS } from '../../src/reports/table/reportTable'
import { PHONE, shopForRoads, type RoadDevice } from '../harness/road'
import { tradeAt } from '../harness/trade'

const shop = shopForRoads()

/**
 * The exact name is needed because a plain name also matches buttons that merely contain the word.
 */
const back = (owner: RoadDevice) => owner.page.getByRole('button', { name: 'Back', exact: true }).click()
const rows = (owner: RoadDevice) => owner.page.locator('.report-row')
/**
 * A canvas counts once it has a width attribute. Of several matches the first is enough, as
 * waiting on more than one element is an error.
 */
const hasFigures = (owner: RoadDevice) => owner.page.locator('.report-row, .chart-area canvas[width]').first().waitFor()

/** Two things. Gives the number of the sale. */
async function sell(till: RoadDevice): Promise<string> {
  // Inside this function sell means the one of the harness, which hides the outer name.
  const { done, sell } = await tradeAt(shop.server)
  const id = await sell({ lines: [{ item: 1 }, { item: 2 }] })
  // Selling gives back just an id. The number shown on the screens is made of prefix and num,
  // which are asked for separately.
  const { num, prefix } = await done('get', `sales/printSaleRestApi?saleId=sale_${id}`)
  await till.caughtUp()
  return `${String(prefix)}${String(num)}`
}

it("shows today's total as the store server has it", async () => {
  const owner = await shop.device({ viewport: PHONE })
  await sell(owner)
  // Formatted in the page with the app's own function, so that the text can be compared with the
  // screen as it stands.
  const total = await (
    await owner.services()
  ).evaluate(async ({ salesServerApis, utilsSvc }) =>
    utilsSvc.to_currency((await salesServerApis.getTakingsApi()).rowtotal)
  )
  await owner.openTile('Reports')
  await owner.checkAccess()
  await owner.press('Summary Reports')
  await owner.press('Sale')
  await owner.checkAccess()
  await owner.keys('Enter')
  expect(await owner.page.locator('.report-totals .total dd').innerText()).toBe(total)
  await owner.checkAccess()

  const headers = () => owner.page.getByRole('columnheader').allInnerTexts()
  // A phone has room for four columns. The date stays in place while Next replaces the other
  // three, and Prev brings them back.
  await owner.press('Next')
  expect(await headers()).toEqual(['Sale Date', 'Total', 'Cost', 'Profit'])
  await owner.press('Prev')
  expect(await headers()).toEqual(['Sale Date', 'Qty', 'Subtotal', 'Tax'])
  await back(owner)
  await owner.sees('Summary Reports')
  await back(owner)
  await owner.sees('Graphical Reports')
})

it.each(MENUS)('has figures for the last seven days in all $title', async ({ title, reports }) => {
  const owner = await shop.device()
  await owner.openTile('Reports')
  await owner.press(title)
  // Entries without a method are left out, as the loop expects figures from each report it opens.
  for (const { entry, flags } of reports.filter(({ method }) => method)) {
    await owner.press(entry)
    // Reports with this flag ask for a range first; the others show their figures as soon as the
    // entry is pressed.
    if (flags.includes('lowInw')) {
      // On the seventh of a month the same days have the month's name.
      await owner.choose('Select range', flags.includes('showCust') ? 'All Time' : /Last 7 Days|This Month To Today$/)
      // The patterns accept whoever the list offers, so the test does not depend on a certain
      // name.
      if (flags.includes('showCust')) await owner.choose('Customer', /·/)
      if (flags.includes('showEmp')) await owner.choose('Employee', /\w/)
      await owner.press('Submit')
    }
    await hasFigures(owner)
    await back(owner)
  }
})

it('finds a customer by typing', async () => {
  const owner = await shop.device({ viewport: PHONE })
  await owner.openAddress('app.detailedrep')
  await owner.press('Customers')
  await owner.choose('Select range', 'All Time')
  await owner.type('Customer', 'imran pat')
  // Enter takes the option that is offered, so the list must have caught up with the typing first.
  await owner.page.getByRole('option', { name: 'Imran Patil' }).waitFor()
  await owner.keys('Enter')
  await owner.press('Submit')
  await owner.sees('Imran Patil Report')
})

it('exports the visitors of the week', async () => {
  const owner = await shop.device({ viewport: PHONE })
  await owner.openAddress('app.detailedrep')
  await owner.press('Customers')
  await owner.choose('Select range', /Last 7 Days|This Month To Today$/)
  await owner.choose('Report Type', 'Otp Verified')
  await owner.press('Submit')
  await hasFigures(owner)
  // The wait for the download has to begin before the press, or a quick download would be missed.
  const [file] = await Promise.all([owner.page.waitForEvent('download'), owner.press('Export')])
  // Without the trim, a line break at the end of the file would count as one more line than the
  // table has rows.
  const [header, ...lines] = (await readFile(await file.path(), 'utf8')).trim().split('\r\n')
  expect(file.suggestedFilename()).toMatch(/^Visitors Report_.*\.csv$/)
  expect(header).toBe('name,otpVerified,visitors,spreadMedium,phone_number')
  expect(lines).toHaveLength(await rows(owner).count())
})

it('opens every screen of the remote view by its address', async () => {
  const owner = await shop.device()
  const trade = await tradeAt(shop.server)
  const { suppliers, customers } = await (
    await owner.services()
  ).evaluate(({ customerDataSvc, supplierDataSvc }) => ({
    suppliers: supplierDataSvc.getAllSuppliers().map(({ person_id }) => person_id),
    customers: customerDataSvc.getAllCustomers().map(({ person_id }) => person_id)
  }))
  // By its address a report is of today.
  await trade.buy({ lines: [{ item: 1 }], person: suppliers[0] })
  await trade.sell({ lines: [{ item: 1, discount: 10 }], person: customers[0] })

  // Object.keys gives plain strings, hence the cast; the keys do come from screenStates.
  const states = Object.keys(screenStates).filter(state => state.startsWith('app.iot')) as StateName[]
  for (const state of states) {
    await owner.openAddress(state)
    // Not every remote screen is a report. Without one, the test just checks that the address is
    // kept and that no popup opens.
    const report = REPORTS.find(({ remoteState }) => remoteState === state)
    // Such a report needs a customer, which its address does not give, so it is reached through
    // the menus instead.
    if (report?.flags.includes('showCust')) {
      await owner.press('Detailed Reports')
      await owner.press('iCustomers')
      await owner.choose('Select range', 'All Time')
      await owner.choose('Customer', /·/)
      await owner.press('Submit')
    }
    if (report) await hasFigures(owner)
    const services = await owner.services()
    // The app must still be in the state that was asked for: a screen that sends the user
    // elsewhere fails here.
    await expect.poll(() => services.evaluate(({ appState }) => appState.currentState)).toBe(state)
    expect(await services.evaluate(({ popups }) => popups.open)).toEqual([])
  }
})

it("changes a sale's comment from the remote view", async () => {
  const owner = await shop.device()
  const number = await sell(owner)
  await owner.openAddress('app.iotDetailedReports')
  await owner.press('iSales')
  await owner.press('Submit')
  await owner.press(`#${number}`)
  await owner.type('Comments', 'Gift wrapped')
  await owner.checkAccess()
  await owner.press('Submit')
  await owner.sees('The sale was saved.')
  // The sale is opened a second time so that the comment is read from a fresh form and not from
  // the one just typed into.
  await owner.press(`#${number}`)
  expect(await owner.page.getByLabel('Comments').inputValue()).toBe('Gift wrapped')
})

describe('when the store server has stopped', () => {
  const stopping = shopForRoads()

  it('has every script, and draws a chart all the same', async () => {
    const owner = await stopping.device()
    const laterScripts = await owner.page
      .locator('link[rel=prefetch]')
      .evaluateAll(links => links.map(link => (link as HTMLLinkElement).href))
    // A file has a timing entry once the browser has finished loading it. Closing the server
    // earlier could cut off a script on its way.
    await owner.page.waitForFunction(all => all.every(file => performance.getEntriesByName(file).length), laterScripts)
    await stopping.server.close()
    // With no prefetch links the wait above would end at once and prove nothing; this makes sure
    // that the list has the chart's script.
    expect(laterScripts.join()).toContain('drawChart')
    // With the server closed, a fetch succeeds only if the browser can answer it from what it has
    // stored. One failure rejects the whole and fails the test. The responses are dropped because
    // they cannot be passed out of the page.
    await owner.page.evaluate(all => Promise.all(all.map(async file => void (await fetch(file)))), laterScripts)
    await owner.openTile('Reports')
    await owner.press('Graphical Reports')
    await owner.press('Category')
    await owner.choose('Select range', 'All Time')
    await owner.press('Submit')
    await hasFigures(owner)
  })
})
