/** The till at full speed: the built client, with the goods of a big shop on the device. */
import type { Page } from 'playwright-core'
import { codeToScan } from '../harness/scannedGoods'
import type { Measurement } from './setup/bench'
import { drawingAfter, scan } from './setup/drawing'
import { median } from './setup/statistics'

const MANY_LINES = 200

const measure: Measurement = async ({ bigDevice }) => {
  const { page, documents, startWork } = await bigDevice()
  const codes = documents.flatMap(document => codeToScan(document) ?? [])
  await startWork()
  await page.locator('.dashboard-tile', { hasText: 'Sales' }).click()
  await page.waitForFunction(() => document.activeElement?.closest('.search-field'))

  const wholeSale = await sell(page, codes.splice(0, 5))
  const scans: number[] = []
  for (const code of codes.splice(0, 50)) scans.push((await drawingAfter(page, () => scan(page, code))).sincePress)
  const slowScans = await onSlowDevice(page, codes.splice(0, 30))
  for (const code of codes.splice(0, MANY_LINES - scans.length - slowScans.length))
    await drawingAfter(page, () => scan(page, code))
  const answers: number[] = []
  for (let line = 0; line < MANY_LINES; line += 10) {
    answers.push(
      (await drawingAfter(page, () => page.locator('.line-stepper button:last-child').nth(line).click())).sinceAnswer
    )
  }
  return [
    { figure: 'From a scan to the line in the cart, median (ms)', value: median(scans), limit: 50 },
    {
      figure: 'The same with the processor slowed four times (ms)',
      value: median(slowScans),
      baseline: median(scans),
      limit: 2 * median(scans)
    },
    { figure: 'From a scan to the line in the cart, worst (ms)', value: Math.max(...scans), limit: 100 },
    {
      figure: 'One answer applied to a cart of 200 lines and drawn, worst (ms)',
      value: Math.max(...answers),
      limit: 50
    },
    { figure: 'A whole sale: 5 scans, quick pay, next empty cart (ms)', value: wholeSale, limit: 3000 }
  ]
}

export default measure

/** As on a cheap tablet. */
async function onSlowDevice(page: Page, codes: string[]): Promise<number[]> {
  const device = await page.context().newCDPSession(page)
  await device.send('Emulation.setCPUThrottlingRate', { rate: 4 })
  const times: number[] = []
  for (const code of codes) times.push((await drawingAfter(page, () => scan(page, code))).sincePress)
  await device.send('Emulation.setCPUThrottlingRate', { rate: 1 })
  return times
}

async function sell(page: Page, codes: string[]): Promise<number> {
  const start = performance.now()
  for (const code of codes) await scan(page, code)
  await page
    .locator('.cart-lines li')
    .nth(codes.length - 1)
    .waitFor()
  await page.getByRole('button', { name: 'Quick Pay' }).click()
  await page.getByRole('button', { name: 'Ok', exact: true }).click()
  await page.getByText('Sales Receipt').waitFor()
  await page.keyboard.press('Escape')
  await page.getByText('The cart is empty').waitFor()
  await page.waitForFunction(() => document.activeElement?.closest('.search-field'))
  return performance.now() - start
}
