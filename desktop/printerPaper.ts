/** What paper a printer of CUPS holds, asked over IPP: the commands of CUPS tell its name, but not its size. */
import { execFile } from 'node:child_process'
import { request } from 'node:http'
import { promisify } from 'node:util'
import type { PrinterPaper, SheetSize } from '../src/printing/paper/paper'

const LIMIT_MS = 5000
const MM_PER_INCH = 25.4

const lpstat = async (option: string) =>
  (await promisify(execFile)('lpstat', [option], { timeout: LIMIT_MS })).stdout.trim()

/** Nothing for a printer that doesn't say, such as one without a driver. */
export async function printerPaper(deviceName: string): Promise<PrinterPaper | undefined> {
  // "system default destination: Counter", in the user's language; a saved set of options follows a stroke.
  const name = deviceName || (await lpstat('-d')).split(': ')[1]?.split('/')[0]
  if (!name) return undefined
  const { 'media-default': [ownName] = [], 'media-supported': names = [] } = await askForPaper(await lpstat('-H'), name)
  const own = sizeNamed(ownName)
  return own && { ...own, lengths: fixedLengths(names, own.width) }
}

/** Names end in their size: "iso_a4_210x297mm", "na_letter_8.5x11in". */
function sizeNamed(name = ''): SheetSize | undefined {
  const [, width, height, unit] = /_([\d.]+)x([\d.]+)(mm|in)$/.exec(name) ?? []
  const inMm = (length: string) => Number(length) * (unit === 'in' ? MM_PER_INCH : 1)
  return width ? { width: inMm(width), height: inMm(height) } : undefined
}

/** Of paper as wide as this. A driver that takes any length names its limits among the sizes. */
function fixedLengths(names: string[], width: number): number[] | undefined {
  if (names.some(name => name.startsWith('custom_max_'))) return undefined
  const sizes = names.flatMap(name => sizeNamed(name) ?? [])
  const lengths = sizes.filter(size => Math.abs(size.width - width) < 1).map(({ height }) => height)
  return lengths.sort((a, b) => a - b)
}

/** `server` is a socket's path, or a host with its port. */
function askForPaper(server: string, printer: string): Promise<Attributes> {
  const { hostname, port } = new URL(`http://${server.startsWith('/') ? 'localhost' : server}`)
  const place = server.startsWith('/') ? { socketPath: server } : { hostname, port: port || 631 }
  const headers = { host: 'localhost', 'content-type': 'application/ipp' }
  return new Promise((resolve, reject) => {
    const asked = request({ ...place, headers, method: 'POST', path: '/', timeout: LIMIT_MS }, answer => {
      let text = ''
      answer
        .setEncoding('latin1')
        .on('data', part => (text += part))
        .on('end', () => resolve(attributesIn(text)))
    })
    asked.on('timeout', () => asked.destroy(new Error('CUPS does not answer.'))).on('error', reject)
    asked.end(question(`ipp://localhost/printers/${encodeURIComponent(printer)}`), 'latin1')
  })
}

/**
 * The request "Get-Printer-Attributes": each entry is its kind, its name and its value, with their lengths. One without
 * a name is one more value of the entry before it.
 */
function question(printer: string): string {
  const sized = (text: string) => String.fromCharCode(text.length >> 8, text.length & 0xff) + text
  const entries = [
    ['\x47', 'attributes-charset', 'utf-8'],
    ['\x48', 'attributes-natural-language', 'en'],
    ['\x45', 'printer-uri', printer],
    ['\x44', 'requested-attributes', 'media-default'],
    ['\x44', '', 'media-supported']
  ].map(([kind, name, value]) => kind + sized(name) + sized(value))
  return `\x01\x01\x00\x0b\x00\x00\x00\x01\x01${entries.join('')}\x03`
}

type Attributes = Partial<Record<string, string[]>>

const ANSWER_HEAD_BYTES = 8
/** Smaller ones begin a group of entries, or end the answer. */
const FIRST_ENTRY_KIND = 0x10

function attributesIn(answer: string): Attributes {
  const attributes: Attributes = {}
  let place = ANSWER_HEAD_BYTES
  let name = ''
  const nextText = () => {
    const length = answer.charCodeAt(place) * 256 + answer.charCodeAt(place + 1)
    const start = place + 2
    place = start + length
    return answer.slice(start, place)
  }
  while (place < answer.length) {
    if (answer.charCodeAt(place++) < FIRST_ENTRY_KIND) continue
    name = nextText() || name
    ;(attributes[name] ??= []).push(nextText())
  }
  return attributes
}
