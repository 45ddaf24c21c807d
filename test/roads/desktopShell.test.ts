/*
 * Opens the desktop shell against a store server and tries what the shell adds to the client:
 * files in its data folder, logs, the question before closing, labels opened from disk, and
 * preview windows. The tests share one empty shop, but each opens a shell of its own through
 * openTill, which also books its closing. Much of the work is done by calling the client's
 * services inside the page and then looking at the result from outside, on disk or in a second
 * window.
 */
import { readdir, readFile } from 'node:fs/promises'
import { join } from 'node:path'
import { afterAll, beforeAll, expect, it, onTestFinished, vi } from 'vitest'
import { focusRunningShell } from '../../desktop/pageServer'
import type { Edition } from '../../desktop/settings'
import { startStoreServer } from '../../store-server/storeServer'
import { openBrowserShop, type BrowserShop } from '../harness/browserShop'
import { openDesktopTill } from '../harness/desktopTill'
import { noteFault } from '../harness/faults'
import { waitUntil } from '../harness/patience'
import { roadDevice } from '../harness/roadDevice'

let shop: BrowserShop
beforeAll(async () => void (shop = await openBrowserShop({ data: 'empty', plain: noteFault })))
afterAll(() => shop.close())

/**
 * The default port is read at each call, which is after beforeAll has assigned shop. The closing
 * is booked as soon as the shell is open, so it also happens when the test fails.
 */
async function openTill(storePort = shop.server.port, edition?: Edition) {
  const shell = await openDesktopTill({ storePort }, edition)
  onTestFinished(shell.close)
  return { shell, page: shell.page, till: roadDevice(shell.page, shop) }
}

it('gives its members to the client alone, and only for its data folder', async () => {
  const { page, shell, till } = await openTill()
  await till.sees('Login')
  const client = await till.services()
  expect(await client.evaluate(({ configDataSvc }) => configDataSvc.isElectron())).toBe(true)
  expect(await focusRunningShell(Number(new URL(page.url()).port))).toBe(true)

  const bytes = await client.evaluate(async ({ desktopShell }) => {
    await desktopShell.writeFile('pictures/1.jpeg', new Uint8Array([0, 255, 7]))
    return [...(await desktopShell.readFile('pictures/1.jpeg'))]
  })
  expect(bytes).toEqual([0, 255, 7])
  // The first pair of dots leads from pictures back to the data folder and the second one above
  // it, so profile would be its neighbour. The path has to be judged after it is resolved, not by
  // its beginning.
  await expect(page.evaluate(() => desktopShell!.listFolder('pictures/../../profile'))).rejects.toThrow('Outside')
  const size = { show: false, width: 100, height: 100 }
  await expect(page.evaluate(size => desktopShell!.openPage('file:///etc/passwd', size), size)).rejects.toThrow(
    'No print page'
  )

  await client.evaluate(({ fileSaver }) => fileSaver.saveText('items.csv', 'name\nJürgen'))
  await vi.waitFor(async () =>
    expect(await readFile(join(shell.dataFolder, 'downloads/items.csv'), 'utf8')).toBe('\uFEFFname\nJürgen')
  )

  const stranger = `${shop.server.url}/licence/pingtestApi?time=1`
  // Kept as a string so that the same call can run in the client and in the foreign frame. There
  // it is refused with 'Only the client' and not with an unknown name, so the function can be
  // reached and it is the caller that gets turned away.
  const call = 'callDesktopShell("listFolder", ".")'
  expect(await page.evaluate(call)).toContain('pictures')
  const [frame] = await Promise.all([
    page.waitForEvent('framenavigated', frame => frame.url() === stranger),
    page.evaluate(src => void document.body.append(Object.assign(document.createElement('iframe'), { src })), stranger)
  ])
  expect(await frame.evaluate(() => globalThis.desktopShell)).toBeUndefined()
  await expect(frame.evaluate(call)).rejects.toThrow('Only the client')
})

it('asks before its window closes, but not before a reload, and keeps a log', async () => {
  const { page, shell, till } = await openTill()
  await till.signIn('admin')
  await (await till.services()).evaluate(({ loggerSvc }) => (loggerSvc.info('a detail'), loggerSvc.error('a fault')))
  await waitUntil('the fault is logged', async () => /^\d{14} error: a fault$/m.test(await shell.errorLog()))
  expect(await shell.errorLog()).not.toContain('a detail')
  expect((await readdir(join(shell.dataFolder, 'logs'))).join()).toMatch(
    /^tkdapp_exception_\d{14}.log,tkdapp_info_\d{14}.log$/
  )

  // With runBeforeUnload the page may object to being closed, and Playwright doesn't wait for it
  // to close. That leaves time to answer the question.
  await page.close({ runBeforeUnload: true })
  expect(await till.answer('NO')).toContain('Sure to close Tendrik POS?')

  await Promise.all([page.waitForEvent('load'), page.keyboard.press('F5')])
  await till.signIn('admin')
  await page.close({ runBeforeUnload: true })
  await page.getByRole('button', { name: 'YES' }).dispatchEvent('click')
  await shell.closed
})

it('hands labels that are printed by hand to a page on disk, which reads them from the store server', async () => {
  const { shell, till } = await openTill()
  await till.signIn('admin')
  const client = await till.services()
  const file = await client.evaluate(
    ({ appState, desktopShell, printHelperSvc }) =>
      new Promise<string>(resolve => {
        // Stands in for the call that would start another program, and hands the file's path to
        // the test. The setting on the next line is changed only in this page's memory.
        desktopShell.openWithDefaultProgram = async path => resolve(path)
        appState.mergedConfigurationsData!.barcode!.printManually = true
        printHelperSvc.printBarcode({
          item: [
            { name: 'Tea', barcodeImage: '123' },
            { name: 'Chai', barcodeImage: 'चाय' }
          ]
        })
      })
  )
  const browser = await shop.openPage()
  await browser.goto(`file://${join(shell.dataFolder, file)}`)
  await browser.getByText('Tea').waitFor()
  // Two labels but one drawing: the code 123 becomes bars, while the code in Devanagari has none
  // and its text must still be there.
  expect(await browser.locator('.label svg').count()).toBe(1)
  expect(await browser.locator('.label').last().innerText()).toContain('चाय')
})

it('shows a preview in a window that stays', async () => {
  const { page, shell, till } = await openTill()
  await till.sees('Login')
  const settings = { invoiceSettings: { showHead: true, showTitle: true, title: 'Sample' } }
  const client = await till.services()
  const [preview] = await Promise.all([
    page.context().waitForEvent('page'),
    client.evaluate(
      ({ printHelperSvc }, given) => printHelperSvc.printPreview(given, { show: true, width: 80 }),
      settings
    )
  ])
  await preview.getByText('Sample').waitFor()
  await preview.close()
  await waitUntil('its twin is closed', async () => (await shell.renderer.countPages()) === 0)
})

it('opens a restaurant’s till while its server is away, and connects once it is back', async () => {
  const options = { appType: 'restaurant', data: 'empty' } as const
  // Started and closed at once to learn a port on which nothing answers. The server that comes
  // back later has to use the same port, as the till is not reloaded or told a new one.
  const before = await startStoreServer(options)
  await before.close()
  const { till } = await openTill(before.port, 'restaurant')
  await till.sees('does not answer')
  await till.sees('STATUS: No answer')

  const server = await startStoreServer({ ...options, port: before.port })
  onTestFinished(server.close)
  await shop.signIn(till.page)
})
