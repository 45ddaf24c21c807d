/*
 * Sells one item in a browser and checks how its receipt goes to paper. A helper makes the sale
 * through the screens and hands back the device; the tests then switch the page to print, read
 * text and styles from it, and measure a PDF made from it. The roll settings must be stored before
 * the device is opened, because the helper goes straight on to the sale.
 */
import type { Page } from 'playwright-core'
import { expect, it } from 'vitest'
import type { SettingsDocument } from '../../src/settings/settingsDocument'
import { SETTINGS_ID } from '../../store-server/settings/defaultSettings'
import { shopForRoads } from '../harness/road'
import type { RoadDevice } from '../harness/roadDevice'

const shop = shopForRoads()

it('leaves the paper to the print dialog where the settings leave the width open', async () => {
  const { page } = await deviceWithReceipt()
  expect(await widthInMm(page, 'A5')).toBe(148)
  // Emulating the print medium changes the styles but fires no beforeprint, so the event is sent
  // by hand for its listeners.
  await page.evaluate(() => void dispatchEvent(new Event('beforeprint')))
  await page.emulateMedia({ media: 'print' })
  const nameAboveFigures = page.getByText('1. Green Tea, 25 bags').filter({ visible: true })
  expect(await nameAboveFigures.count()).toBe(0)
  await page.setViewportSize({ width: 300, height: 800 })
  expect(await nameAboveFigures.count()).toBe(1)
})

it('prints the receipt of a sale on its roll, and nothing else of the page', async () => {
  // Read first because the put below spreads it: the revision has to go back with the document, or
  // the database refuses the write as a conflict.
  const settings = await shop.server.databases.coredb.get<SettingsDocument>(SETTINGS_ID)
  const returnPolicy = [
    'Within <b style="color: red">7</b> <a href="https://example.com">days</a>',
    '<img src="x" onerror="hacked = 1"><script>hacked = 1</script>',
    '<img src="https://example.com/a.png"><img src=" //example.com/a.png"><img srcset="x 1x, //example.com/a.png 2x">',
    '<b style="background: u\\72l(//example.com/a.png)">Bye</b>'
  ].join('**')
  // A body of 76, two margins of 1 and a padding of 1 on both sides come to the 80 mm expected at
  // the end.
  const roll = { bodyWidthPerc: 76, padding: 1, bodyMarginLeft: 1, bodyMarginRight: 1 }
  const styles = {
    invoiceTotalLable: { fontSize: 50 },
    inWordsText: { fontBold: true },
    aboutCompany: { fontSize: 200 }
  }
  await shop.server.databases.coredb.put({
    ...settings,
    ownersInfo: { ...settings.ownersInfo, companyAbout: 'Groceries and daily needs' },
    invoiceSettings: { ...settings.invoiceSettings, ...roll, ...styles, returnPolicy }
  })

  const { page } = await deviceWithReceipt()
  const receipt = page.locator('#receipt_wrapper')
  // The outside image sources and the script are gone, the link leaves just its text, and ** has
  // become a line break.
  expect(await receipt.locator('.note').last().innerHTML()).toBe(
    'Within <b style="color: red">7</b> days<br><img src="x"><br><img><img><img><br><b>Bye</b>'
  )
  const styleOf = (text: string | RegExp) => receipt.getByText(text).getAttribute('style')
  expect(await styleOf('Invoice Total:')).toContain('font-size: 50%')
  expect(await styleOf(/Only$/)).toContain('font-weight: bold')
  expect(await styleOf('Groceries and daily needs')).toContain('font-size: 200%')
  // A roll has no room for all columns: the name stands above its figures, and nothing is cut off.
  expect(await receipt.getByText('1. Green Tea, 25 bags').isVisible()).toBe(true)
  expect(
    await receipt
      .locator('.items')
      .evaluate(table => table.getBoundingClientRect().width - table.parentElement!.clientWidth)
  ).toBeLessThan(1)

  await page.emulateMedia({ media: 'print' })
  // innerText leaves out what is not rendered, so equal texts mean that the rest of the page is
  // hidden.
  expect(await page.locator('body').innerText()).toBe(await receipt.innerText())

  expect(await widthInMm(page, 'A4')).toBe(80)
})

async function deviceWithReceipt(): Promise<RoadDevice> {
  const device = await shop.device()
  await device.openTile('Sales')
  await device.type('Search Item', 'Green Tea, 25 bags')
  await device.page.getByText('Add to cart').click()
  await device.press('Quick Pay')
  await device.answer('Ok')
  await device.sees('Invoice Total:')
  return device
}

/**
 * Takes the width from the PDF's MediaBox, which counts in points of 1/72 inch: 226.8 / 72 * 25.4
 * rounds to 80. The format applies just where the page's CSS sets no size of its own.
 */
async function widthInMm(page: Page, format: string): Promise<number> {
  const pdf = (await page.pdf({ preferCSSPageSize: true, format })).toString('latin1')
  return Math.round((Number(/\/MediaBox \[0 0 ([\d.]+)/.exec(pdf)![1]) / 72) * 25.4)
}
