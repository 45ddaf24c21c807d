/** How long the desktop shell takes to draw a receipt and a full job of labels, and what the till feels of it. */
import { cp, mkdtemp, rm, writeFile } from 'node:fs/promises'
import { createRequire } from 'node:module'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { BUILT_CLIENT } from '../../store-server/clientPages'
import { openBrowserShop } from '../harness/browserShop'
import { openDesktopTill } from '../harness/desktopTill'
import { roadDevice } from '../harness/roadDevice'
import type { Measurement } from './setup/bench'
import { exposeServices } from './setup/clientInPage'
import { median } from './setup/statistics'

const LABELS = 1500

const measure: Measurement = async () => {
  // A copy of the built client, since the pages for the baselines are added to it.
  const pagesFolder = await pagesWithBaselines()
  const shop = await openBrowserShop()
  const shell = await openDesktopTill({ storePort: shop.server.port, pagesFolder })
  try {
    await roadDevice(shell.page, shop).signIn('admin')
    await exposeServices(shell.page)
    // The TypeScript runner wraps named functions in a helper of its own.
    await shell.page.evaluate('globalThis.__name = value => value')
    // The function is sent to the page as text, so it can use only its argument and the globals
    // there; that is why the number of labels is passed.
    const times = await shell.page.evaluate(drawInTurn, LABELS)
    const [receipt, empty, labels, bare] = [times.receipt, times.empty, times.labels, times.bare].map(median)
    return [
      {
        figure: 'A receipt of 20 lines drawn; an empty page, median (ms)',
        value: receipt,
        baseline: empty,
        limit: empty + 200
      },
      {
        figure: 'A job of 1,500 labels drawn; as many bare barcodes (ms)',
        value: labels,
        baseline: bare,
        limit: 2 * bare
      },
      { figure: 'Longest task at the till meanwhile; idle (ms)', value: times.busy, baseline: times.idle, limit: 100 }
    ]
  } finally {
    await shell.close()
    await shop.close()
    // The shell was given this folder for its pages, so it is closed before the folder goes.
    await rm(pagesFolder, { recursive: true })
  }
}

export default measure

async function pagesWithBaselines(): Promise<string> {
  const folder = await mkdtemp(join(tmpdir(), 'bench-pages-'))
  await cp(BUILT_CLIENT, folder, { recursive: true })
  // The baselines lie beside the real templates and are opened by the same kind of address.
  const pages = join(folder, 'resourcesTemplates')
  await cp(createRequire(import.meta.url).resolve('jsbarcode/dist/JsBarcode.all.min.js'), join(pages, 'bars.js'))
  const svg = "document.body.appendChild(document.createElementNS('http://www.w3.org/2000/svg', 'svg'))"
  // The svg expression stands inside the loop, so each barcode gets an element of its own. The
  // numbers run from 8901234560000 to 8901234561499, the same as on the measured labels.
  const bars = `for (let n = 0; n < ${LABELS}; n++) JsBarcode(${svg}, String(8901234560000 + n), { displayValue: false })`
  await writeFile(join(pages, 'empty.html'), '<script>pageDrawn = true</script>')
  // The flag is set in the same script after the last barcode, so it cannot be seen before all are
  // drawn.
  await writeFile(
    join(pages, 'bare.html'),
    `<body><script src="bars.js"></script><script>${bars}; pageDrawn = true</script>`
  )
  return folder
}

/** Runs in the till's page. Paper is left out: each window is closed as soon as it is drawn. */
async function drawInTurn(count: number) {
  const { appState, desktopShell, printHelperSvc } = client
  // Kept before the method is replaced below; the replacement would otherwise call itself without
  // end.
  const { openPage } = desktopShell
  // Holds the resolver of the timing under way. There is one such place, so timings must not
  // overlap.
  let drawn = (_time: number) => {}
  desktopShell.listPrinters = async () => ['']
  // The time is taken before the window closes but reported afterwards: closing is not counted,
  // and the next timing does not begin beside an open window. The caller gets an object whose
  // print does nothing.
  desktopShell.openPage = async (address, size) => {
    const window = await openPage(address, size)
    const time = performance.now()
    await window.close()
    drawn(time)
    return { print: async () => {}, close: async () => {} }
  }
  // The work has to open a page, since only that resolves the promise; what the work itself
  // returns is not awaited. The resolver is set before the start, so even a quick page finds it.
  async function timeOf(start: () => unknown): Promise<number> {
    const begun = performance.now()
    return (await new Promise<number>(resolve => ((drawn = resolve), start()))) - begun
  }
  // Goes through the replaced method, so baselines and real prints are timed at the same point.
  const baseline = (name: string) => () =>
    desktopShell.openPage(`./resourcesTemplates/${name}.html`, { show: false, width: 793, height: 600 })

  // Two at 152 make 304, and 20 such lines the total of 6080 printed below. The tax of 5 percent
  // is contained in the price: 304 - 304 / 1.05 is 14.48.
  const line = { name: 'Green Tea, 25 bags', quantity: 2, price: 152, discount: 0, totalWithTax: 304 }
  const cart = Array.from({ length: 20 }, () => ({ ...line, itemTaxList: [{ name: 'GST', percent: 5, Amt: 14.48 }] }))
  // As long as the rows that the item screens make.
  const filler = Object.fromEntries(
    Array.from({ length: 24 }, (_, field) => [`field${field}`, 'Green Basket, Bengaluru'])
  )
  const item = Array.from({ length: count }, (_, n) => String(8901234560000 + n)).map(barcode => ({
    ...filler,
    name: line.name,
    sellingPrice: 'Price 152 /-',
    barcode,
    barcodeImage: barcode
  }))
  Object.assign(appState.mergedConfigurationsData!.barcode!, { printer: '', printManually: false })

  // The browser reports only tasks above 50 ms; a timer that comes late shows the shorter ones too.
  let longest = 0
  let last = performance.now()
  // The right side is worked out with the old value of last before both are assigned. Ticks at 100
  // and 130 ms give a gap of 30, which stays in longest until something takes more.
  setInterval(() => ([longest, last] = [Math.max(longest, performance.now() - last), performance.now()]), 1)
  // The first two seconds are thrown away, so that what the start left behind does not count as
  // idle; the next two give the idle figure.
  await new Promise(resolve => setTimeout(resolve, 2000))
  longest = 0
  await new Promise(resolve => setTimeout(resolve, 2000))
  const idle = longest
  // Set back once more, so that the busy figure covers only the rounds below.
  longest = 0

  const times = { receipt: [] as number[], empty: [] as number[], labels: [] as number[], bare: [] as number[] }
  // A short job varies more from run to run and gets eleven rounds; the long label jobs get three.
  // The baseline is taken anew in each round, right before the real print.
  for (let round = 0; round < 11; round++) {
    times.empty.push(await timeOf(baseline('empty')))
    times.receipt.push(await timeOf(() => printHelperSvc.print({ print_after_sale: true, cart, total: 6080 }, 1)))
  }
  for (let round = 0; round < 3; round++) {
    times.bare.push(await timeOf(baseline('bare')))
    times.labels.push(await timeOf(() => printHelperSvc.printBarcode({ item, print: true })))
  }
  // The busy figure spans both loops and so includes the baseline pages.
  return { ...times, idle, busy: longest }
}
