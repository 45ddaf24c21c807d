/** What is on a PDF's paper, read with poppler's tools. With KEEP_PDFS=folder the files stay there, to be looked at. */
import { execFileSync } from 'node:child_process'
import { writeFileSync } from 'node:fs'
import { join } from 'node:path'

export interface Pdf {
  /** In reading order, with single blanks. */
  text: string
  /** The text of each. */
  pages: string[]
  /** Whole millimetres. */
  width: number
  height: number
  /** Dark and light along a line of the first page, 24 points a millimetre. */
  scan(line: { x: number; y: number; length: number }): boolean[]
}

const POINTS_PER_MM = 24
let lastKept = 0

export function readPdf(file: Buffer): Pdf {
  const input = new Uint8Array(file)
  if (process.env.KEEP_PDFS) writeFileSync(join(process.env.KEEP_PDFS, `${++lastKept}.pdf`), input)
  const tool = (name: string, ...values: (string | number)[]) => execFileSync(name, values.map(String), { input })

  const pages = tool('pdftotext', '-layout', '-', '-').toString().split('\f').slice(0, -1)
  const [width, height] = /Page size: +([\d.]+) x ([\d.]+)/.exec(tool('pdfinfo', '-').toString())!.slice(1)
  const singleBlanks = (text: string) => text.replace(/\s+/g, ' ').trim()
  return {
    text: singleBlanks(pages.join(' ')),
    pages: pages.map(singleBlanks),
    width: Math.round((Number(width) / 72) * 25.4),
    height: Math.round((Number(height) / 72) * 25.4),
    scan(line) {
      const [x, y, length] = [line.x, line.y, line.length].map(mm => Math.round(mm * POINTS_PER_MM))
      const area = ['-x', x, '-y', y, '-W', length, '-H', 1]
      const picture = tool('pdftoppm', '-gray', '-singlefile', '-r', POINTS_PER_MM * 25.4, ...area, '-')
      return [...picture.subarray(-length)].map(grey => grey < 128)
    }
  }
}
