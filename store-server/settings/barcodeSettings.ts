/** Labels as they fit a bought sheet of 60. Lengths are millimetres. */
export const barcodeSettings = {
  desc: '',
  enable: true,
  printer: '',
  /** The shop's printers are unknown: the browser's own window lets one be chosen. */
  printManually: true,
  orientation: 'portrait',
  margin: 'none',
  designs: [
    {
      data: [
        { key: 'name', label: 'Name' },
        { key: 'skuName', label: 'Variant' },
        { key: 'barcodeImage', label: 'Bars' },
        { key: 'mrp', label: 'MRP' },
        { key: 'sellingPrice', label: 'Price' }
      ]
    }
  ],
  currentDesign: 0,
  paperWidth: 210,
  paperHeight: 297,
  a4: true,
  a4Top: 20.5,
  a4Bottom: 20.5,
  a4Left: 8,
  a4Right: 8,
  width: 46,
  height: 11,
  marginTop: 0,
  marginLeft: 0,
  marginRight: 7.5,
  marginBottom: 1.8
}
