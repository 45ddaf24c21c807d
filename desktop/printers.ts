/** The system's printers: CUPS, and on Windows a program that comes with a package. */
import { execFile } from 'node:child_process'
import { mkdtemp, rm, writeFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { promisify } from 'node:util'
import type { PrintOptions } from '../src/platform/desktopShell'
import type { PrinterPaper } from '../src/printing/paper/paper'
import { printerPaper } from './printerPaper'

export interface Printers {
  list(): Promise<string[]>
  /** What the printer is set to; nothing when that is unknown. */
  paper(deviceName: string): Promise<PrinterPaper | undefined>
  print(pdf: Buffer, title: string, options: PrintOptions): Promise<void>
}

const COMMAND_LIMIT_MS = 30_000
const MM_PER_POINT = 25.4 / 72
/**
 * The names that printers have for these sheets. When a sheet is asked for by its size alone, the printer waits until
 * somebody puts it in by hand.
 */
const SHEETS: Record<string, string | undefined> = { '148x210': 'A5', '210x297': 'A4', '216x279': 'Letter' }

export const systemPrinters = (): Printers => (process.platform === 'win32' ? windowsPrinters : cupsPrinters)

const run = (command: string, values: string[]) => promisify(execFile)(command, values, { timeout: COMMAND_LIMIT_MS })

const cupsPrinters: Printers = {
  list: async () => (await run('lpstat', ['-e'])).stdout.split('\n').filter(Boolean),
  paper: printerPaper,
  print: (pdf, title, options) =>
    withFile(pdf, file => run('lp', [...lpOptions(paperSizeOf(pdf), options), '-t', title, '--', file]))
}

const windowsPrinters: Printers = {
  list: async () => (await (await windowsPackage()).getPrinters()).map(({ name }) => name),
  paper: async () => undefined,
  print: (pdf, _title, { deviceName, landscape, marginsType }) =>
    withFile(pdf, async file =>
      (await windowsPackage()).print(file, {
        printer: deviceName || undefined,
        orientation: landscape ? 'landscape' : undefined,
        scale: marginsType === 1 ? 'noscale' : 'shrink'
      })
    )
}

const windowsPackage = async () => (await import('pdf-to-printer')).default

async function withFile(pdf: Buffer, use: (file: string) => Promise<unknown>): Promise<void> {
  const folder = await mkdtemp(join(tmpdir(), 'print-'))
  try {
    await writeFile(join(folder, 'page.pdf'), new Uint8Array(pdf))
    await use(join(folder, 'page.pdf'))
  } finally {
    await rm(folder, { recursive: true, force: true })
  }
}

/** Width and height of the first page, in whole millimetres. */
function paperSizeOf(pdf: Buffer): [number, number] {
  const [, width, height] = /\/MediaBox \[0 0 ([\d.]+) ([\d.]+)/.exec(pdf.toString('latin1')) ?? []
  return [Math.round(Number(width) * MM_PER_POINT), Math.round(Number(height) * MM_PER_POINT)]
}

export function lpOptions([width, height]: [number, number], options: PrintOptions): string[] {
  // CUPS turns a wide page onto upright paper by itself; told to turn it as well, it would do so twice.
  const isTurned = options.landscape && width > height
  const size = isTurned ? `${height}x${width}` : `${width}x${height}`
  const sheet = SHEETS[width > height ? `${height}x${width}` : size]
  return [
    ...(options.deviceName ? ['-d', options.deviceName] : []),
    ...['-o', `media=${sheet ?? `Custom.${size}mm`}`],
    ...['-o', `print-scaling=${options.marginsType === 1 ? 'none' : 'fit'}`],
    // Where a driver knows no other lengths of its roll, a short slip would lie across it.
    ...(sheet || options.landscape ? [] : ['-o', 'nopdfAutoRotate']),
    ...(options.landscape && !isTurned ? ['-o', 'landscape'] : [])
  ]
}
