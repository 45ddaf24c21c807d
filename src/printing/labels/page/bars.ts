import JsBarcode from 'jsbarcode'

const SVG = 'http://www.w3.org/2000/svg'
/** Scanners need this many empty modules on either side. */
const QUIET_MODULES = 10
const WIDEST_MODULE_MM = 0.4

/** Code 128, which holds any code as it stands. Nothing for one that it can't hold. */
export function barsOf(code: string): SVGElement | undefined {
  const modules = modulesOf(code)
  if (!modules) return undefined
  const width = modules.length + 2 * QUIET_MODULES
  const bars = [...modules.matchAll(/1+/g)].map(
    ({ 0: { length }, index }) => `M${index + QUIET_MODULES} 0h${length}v1h-${length}z`
  )
  const picture = document.createElementNS(SVG, 'svg')
  picture.setAttribute('viewBox', `0 0 ${width} 1`)
  picture.setAttribute('preserveAspectRatio', 'none')
  picture.style.maxWidth = `${width * WIDEST_MODULE_MM}mm`
  picture.appendChild(document.createElementNS(SVG, 'path')).setAttribute('d', bars.join(''))
  return picture
}

/** "1" for each dark module, "0" for each light one. */
function modulesOf(code: string): string | undefined {
  // The library reads some letters beyond these as commands.
  if (!/^[ -~]+$/.test(code)) return undefined
  const drawn: { encodings?: { data: string }[] } = {}
  JsBarcode(drawn, code, { format: 'CODE128' })
  return drawn.encodings?.map(({ data }) => data).join('')
}
