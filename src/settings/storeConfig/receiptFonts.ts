/** The fonts of printed receipts that the shop may choose. */
import type { InvoiceSettings } from '../settingsDocument'

export const FONTS = [
  { label: 'Auto', value: 'auto' },
  { label: 'Arial', value: 'Arial' },
  { label: 'Times New Roman', value: 'Times New Roman' },
  { label: 'Monospace', value: 'monospace' },
  { label: 'Serif', value: 'serif' },
  { label: 'Sans Serif', value: 'sans-serif' },
  { label: 'Verdana', value: 'Verdana' },
  { label: 'Georgia', value: 'Georgia' },
  { label: 'Lucida Sans', value: 'Lucida Sans' },
  { label: 'Segoe UI', value: 'Segoe UI' },
  { label: 'Trebuchet MS', value: 'Trebuchet MS' },
  { label: 'Cambria', value: 'Cambria' },
  { label: 'Courier', value: 'Courier, Courier New' }
]

interface FontSize {
  name: keyof Pick<
    InvoiceSettings,
    | 'bodyFontWeight'
    | 'headFontSize'
    | 'titleFontSize'
    | 'midFontSize'
    | 'companyNameFontSize'
    | 'footNoteFontSize'
    | 'listFontWeight'
  >
  label: string
  unit?: 'mm'
}

/** "{shop}" stands for what the application calls the shop. */
export const FONT_SIZES: FontSize[] = [
  { name: 'bodyFontWeight', label: 'Receipt Font Weight' },
  { name: 'headFontSize', label: 'Head font', unit: 'mm' },
  { name: 'titleFontSize', label: 'Title Font', unit: 'mm' },
  { name: 'midFontSize', label: 'Item list font', unit: 'mm' },
  { name: 'companyNameFontSize', label: '{shop} Name Font', unit: 'mm' },
  { name: 'footNoteFontSize', label: 'Footer Font Size', unit: 'mm' },
  { name: 'listFontWeight', label: 'Item-List Font Weight' }
]
