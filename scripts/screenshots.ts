/** The README's pictures, taken from the demonstration shops: `npm run screenshots`. */
import type { AppType } from '../src/core/buildConfig'
import { COUNTER, openBrowserShop, type Viewport } from '../test/harness/browserShop'
import { roadDevice, type RoadDevice } from '../test/harness/roadDevice'

/** The three pictures stand side by side in the README, so they have the same height. */
const PHONE = { width: 380, height: COUNTER.height }

// The pictures are taken one after another, each in a shop of its own, so what is sold in one does
// not show in the next.
await picture('till', 'retail', COUNTER, async till => {
  await till.openTile('Sales')
  await till.press('Snacks & Biscuits')
  const cards = till.page.locator('.sale-card')
  // Positions of the cards to press, where a repeated one adds the same item again. The label
  // counts presses: after the third, on card 2 once more, it reads "Cart with 3 items". Waiting
  // for it keeps the presses from overtaking the cart.
  for (const [pressed, place] of [0, 2, 2, 5, 7, 7, 7, 11].entries()) {
    await cards.nth(place).click()
    await till.page.getByLabel(`Cart with ${pressed + 1} items`).waitFor()
  }
})

await picture('order', 'restaurant', PHONE, async waiter => {
  await waiter.openTile('Restaurant')
  await waiter.page.locator('.table-card', { hasText: 'Occupied' }).first().click()
  for (const name of ['Update Order', 'Main Course']) await waiter.press(name)
  // Card 3 is pressed twice, which gives the "× 2" awaited below.
  for (const place of [0, 3, 3]) await waiter.page.locator('.sale-card').nth(place).click()
  await waiter.sees('× 2')
})

await picture('report', 'retail', COUNTER, async owner => {
  await owner.openTile('Reports')
  for (const name of ['Graphical Reports', 'Sale']) await owner.press(name)
  await owner.choose('Select range', /This Month To Today$/)
  await owner.press('Submit')
  // Waits until the chart's canvas has been given a width, so that the picture does not show an
  // empty area.
  await owner.page.locator('.chart-area canvas[width]').waitFor()
})

async function picture(
  name: string,
  appType: AppType,
  viewport: Viewport,
  arrange: (device: RoadDevice) => Promise<void>
): Promise<void> {
  const shop = await openBrowserShop({ appType })
  try {
    const device = roadDevice(await shop.openPage(viewport), shop)
    await device.signIn('admin')
    await arrange(device)
    // Takes the pointer off the last thing pressed, which would otherwise be pictured as hovered.
    await device.page.mouse.move(0, 0)
    // Ripples and the note of the last added item fade.
    await device.page.waitForTimeout(3000)
    await device.page.screenshot({ path: `docs/${name}.png` })
  } finally {
    // Runs after a failed step too, so no shop is left open.
    await shop.close()
  }
}
