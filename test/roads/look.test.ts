/*
 * Checks how screens look and how they are reached without a mouse: titles of settings windows,
 * movement by arrow keys, and the space given to long prices. The last test writes extreme values
 * straight into the shop's database and then measures the rendered boxes on a phone and on a
 * counter screen.
 */
import { expect, it } from 'vitest'
import type { StateName } from '../../src/core/screenStates'
import { COUNTER, PHONE, shopForRoads, type RoadDevice } from '../harness/road'

const shop = shopForRoads()

const focused = ({ page }: RoadDevice) => page.locator(':focus')

it.each<StateName>(['app.storeConfig', 'app.appSettingConfig'])('names each window of %s by its title', async state => {
  const device = await shop.device()
  await device.openAddress(state)
  for (const card of await device.page.locator('.settings-card:not(.settings-card-off)').all()) {
    await card.click()
    const title = await device.page.locator('.modal-bar h2').innerText()
    await device.page.getByRole('dialog', { name: title }).waitFor()
    // A soft expectation notes the failure under the window's title and goes on, so one run
    // reports every window that fails.
    await expect.soft(device.checkAccess(), title).resolves.toBeUndefined()
    await device.press('Close')
    // The old dialog must be gone from the page before the next card is clicked, or its title
    // could be read in place of the new one.
    await device.page.getByRole('dialog').waitFor({ state: 'detached' })
  }
})

it('arrow keys lead from the search box through tiles and lists, and back', async () => {
  const device = await shop.device()
  const tiles = await device.page.locator('.dashboard-tile').allInnerTexts()
  await device.keys('ArrowDown', 'ArrowRight', 'ArrowDown')
  // Right from the first tile leads to index 1, and down from there to index 4, which fits rows of
  // three tiles.
  expect(await focused(device).innerText()).toBe(tiles[4])

  await device.openTile('Customers')
  const second = await device.page.locator('.list-pane .q-item').nth(1).innerText()
  await device.keys('ArrowDown', 'ArrowDown')
  expect(await focused(device).innerText()).toBe(second)
  await device.keys('ArrowUp', 'ArrowUp')
  expect(await focused(device).getAttribute('placeholder')).toBe('Search Customer')
})

it('shows a price and its unit side by side, however long they are, and leaves room for the name', async () => {
  const { maindb } = shop.server.databases
  const { rows } = await maindb.allDocs({ include_docs: true })
  const spinach = rows.find(({ doc }) => JSON.stringify(doc).includes('"name":"Spinach"'))!.doc!
  const bunch = rows.find(({ doc }) => (doc as { name?: string }).name === 'Bunch')!.doc!
  // The documents keep their `_id` and `_rev`, so they are stored as new revisions of the existing
  // ones. Replacing in the serialized text reaches the price however deep it is nested.
  await maindb.bulkDocs([
    JSON.parse(JSON.stringify(spinach).replaceAll('"sellingPrice":18', '"sellingPrice":1234567')),
    { ...bunch, name: 'Kilogram (packed)' }
  ])
  for (const viewport of [PHONE, COUNTER]) {
    const till = await shop.device({ viewport })
    await till.openTile('Sales')
    await till.press(/^Fruits & Vegetables/)
    await till.sees('Rs 1,234,567.00 / Kilogram')
    // Height divided by line height gives the number of lines, 1 when nothing wraps. An element
    // that is not rendered has no client rects and yields 0, which fails as well.
    const prices = await till.page.locator('.sale-card-price').evaluateAll(all =>
      all.map(price => ({
        lines: price.getClientRects().length && price.clientHeight / parseFloat(getComputedStyle(price).lineHeight),
        isWithin: price.getBoundingClientRect().right < price.parentElement!.getBoundingClientRect().right
      }))
    )
    expect(prices).toEqual(prices.map(() => ({ lines: 1, isWithin: true })))

    await till.press(/^Spinach/)
    // The line that was added last may be open, with fields in place of its price.
    await till.press(/^Tomato/)
    // Spinach at 1,234,567 and Tomato at 42 add up to this total.
    await till.sees(/^Rs 1,234,609.00$/)
    if (viewport === PHONE) await till.press(/^Cart with/)
    await till.sees('1 Kilogram (packed)')
    const line = till.page.locator('li.cart-line', { hasText: 'Spinach' })
    const [name, price, quantity, total] = await line.evaluate(row =>
      ['.line-name', '.line-price', '.line-stepper', '.line-total'].map(part => {
        const { left, right, width } = row.querySelector(part)!.getBoundingClientRect()
        return { left, right, width }
      })
    )
    // Widths and edges are in CSS pixels. The name keeps more than 90 of them, the price ends
    // before the stepper begins, and the total stays inside the screen.
    expect(name.width).toBeGreaterThan(90)
    expect(price.right).toBeLessThan(quantity.left)
    expect(total.right).toBeLessThan(viewport.width)
  }
})
