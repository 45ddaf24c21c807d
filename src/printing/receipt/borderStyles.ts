/** The lines of the item table: between rows, between columns, or around every cell. */
import type { CSSProperties } from 'vue'
import type { InvoiceSettings } from '../../settings/sections/invoiceSettings'

export interface BorderStyles {
  midTrStyle?: CSSProperties
  midTdStyle?: CSSProperties
  midTdStyleForChild?: CSSProperties
  midTdStyleForHead?: CSSProperties
}

const LINE = '1px solid grey'

/** Always names all four styles, so that those of another border type disappear from the screen. */
export function borderStyles(invoice: InvoiceSettings): BorderStyles {
  const none = {
    midTrStyle: undefined,
    midTdStyle: undefined,
    midTdStyleForChild: undefined,
    midTdStyleForHead: undefined
  }
  switch (invoice.borderType) {
    case 'row':
      return { ...none, midTrStyle: { borderBottom: LINE } }
    case 'column':
      return { ...none, ...cellStyles({ borderLeft: LINE, borderRight: LINE, padding: '1mm' }, invoice) }
    case 'grid':
      return { ...none, ...cellStyles({ border: LINE, padding: '1mm' }, invoice) }
    default:
      return none
  }
}

function cellStyles(cell: CSSProperties, { showGSTOnlyAmt, showGSTOnlyPercent }: InvoiceSettings): BorderStyles {
  return {
    midTdStyle: cell,
    midTdStyleForChild: { borderRight: LINE },
    midTdStyleForHead: { ...cell, width: showGSTOnlyAmt && showGSTOnlyPercent ? '20%' : '10%' }
  }
}
