/**
 * How each element of a receipt looks, by the invoice settings. Settings hold what somebody
 * typed: numbers, texts with numbers, nothing. 0 and an empty text count as nothing.
 */
import type { CSSProperties } from 'vue'
import type { InvoiceSettings, StampStyle } from '../../settings/sections/invoiceSettings'
import { borderStyles, type BorderStyles } from './borderStyles'

export type ReceiptStyles = ReturnType<typeof elementStyles> & BorderStyles

export const receiptStyles = (invoice: InvoiceSettings): ReceiptStyles => ({
  ...elementStyles(invoice),
  ...borderStyles(invoice)
})

function elementStyles(invoice: InvoiceSettings) {
  return {
    ...pageStyles(invoice),
    ...headStyles(invoice),
    ...itemStyles(invoice),
    ...summaryStyles(invoice),
    ...footStyles(invoice)
  }
}

function pageStyles(invoice: InvoiceSettings) {
  const border = isSet(invoice.bodyBorderSize) ? `${invoice.bodyBorderSize}mm solid black` : 'none'
  return {
    bodyStyle: {
      padding: mm(invoice.padding),
      border: invoice.showBorder && !invoice.pageBorder ? border : 'none',
      marginTop: mm(invoice.bodyMarginTop),
      marginBottom: mm(invoice.bodyMarginBottom),
      marginLeft: mm(invoice.bodyMarginLeft),
      marginRight: mm(invoice.bodyMarginRight),
      width: invoice.bodyWidthPerc === 'auto' ? 'auto' : mmOr(invoice.bodyWidthPerc, 'auto'),
      fontFamily: !invoice.fontFamily || invoice.fontFamily === 'auto' ? 'Arial' : invoice.fontFamily,
      fontWeight: invoice.bodyFontWeight || 400
    },
    pageBorderStyle: {
      position: 'fixed',
      display: invoice.pageBorder ? 'block' : 'none',
      width: '99vw',
      height: '99vh',
      marginLeft: '0.5vw',
      border
    },
    originalDuplicateTextCss: stampStyle(invoice.originalDuplicateTextCss)
  } satisfies Record<string, CSSProperties>
}

function headStyles(invoice: InvoiceSettings) {
  return {
    titleStyle: {
      fontSize: mm(invoice.titleFontSize),
      textTransform: 'uppercase',
      textAlign: 'center',
      display: invoice.showTitle ? undefined : 'none'
    },
    headStyle: { fontSize: mm(invoice.headFontSize), marginBottom: mmOr(invoice.spaceAfterHead, 'auto') },
    logoStyle: {
      width: mm(invoice.logoWidth),
      height: invoice.showLogo ? mm(invoice.logoHeight) : '2px',
      float: side(invoice.logoFloat),
      ...visibleIf(invoice.showLogo),
      marginBottom: invoice.showLogo ? mmOr(invoice.spaceAfterLogo, 0) : 0
    },
    companyNameStyle: {
      fontSize: mm(invoice.companyNameFontSize),
      fontFamily: invoice.companyNameFontFamily || 'Arial'
    },
    aboutCompanyStyle: { fontSize: percent(invoice.aboutCompany?.fontSize) },
    headCompanyStyle: {
      width: mmOr(invoice.companyHeadWidth, 'auto'),
      float: side(invoice.headCompanyFloat),
      textAlign: invoice.companyHeadTextAlign,
      ...visibleIf(invoice.showCompanyInfo)
    },
    headCustomerStyle: {
      width: mmOr(invoice.customerHeadWidth, 'auto'),
      float: side(invoice.headCustomerFloat),
      textAlign: invoice.customerHeadTextAlign,
      ...visibleIf(invoice.showCustomerInfo),
      marginTop: mmOr(invoice.customerHeadMarginTop, 'auto'),
      clear: invoice.customerHeadClear || 'none'
    },
    buyerDetailsStyle: { fontWeight: 'bold', marginBottom: '3px', fontSize: px(invoice.customerDetailsHeaderFontSize) },
    headShippingAddrStyle: {
      width: mmOr(invoice.shippingHeadWidth, 'auto'),
      float: side(invoice.headShippingFloat),
      textAlign: invoice.shippingHeadTextAlign,
      ...visibleIf(invoice.showShippingInfo),
      marginTop: mmOr(invoice.shippingHeadMarginTop, 'auto')
    },
    headInvoiceDetailAtLeftStyle: {
      width: mmOr(invoice.labelInfoBoxWidth, 'auto'),
      float: 'right',
      textAlign: 'left',
      ...visibleIf(invoice.showInvoiceInfo),
      marginTop: mmOr(invoice.labelInfoBoxMarginTop, 'auto'),
      clear: 'inherit'
    },
    headSnippetParentStyle: { display: invoice.headSnippetParentType || 'block' },
    headSnippetStyle: labelStyle(invoice.headSnippetType),
    infoSnippetStyle: labelStyle(invoice.infoSnippetType)
  } satisfies Record<string, CSSProperties>
}

function itemStyles(invoice: InvoiceSettings) {
  return {
    midStyle: { fontSize: mm(invoice.midFontSize) },
    listStyle: { fontWeight: invoice.listFontWeight || undefined, minHeight: mmOr(invoice.minHeightOfCart, '5mm') }
  } satisfies Record<string, CSSProperties>
}

function summaryStyles(invoice: InvoiceSettings) {
  const isBeside = Boolean(invoice.isTaxInSameRow)
  return {
    summaryStyle: { marginTop: '2mm' },
    summarySnippetStyle: labelStyle(invoice.summarySnippetType),
    saleSummaryStyle: {
      width: mmOr(invoice.saleSummaryWidth, 'auto'),
      display: isBeside ? undefined : 'block',
      clear: isBeside ? 'both' : 'none'
    },
    taxBreakStyle: {
      width: mmOr(invoice.taxBreakWidth, 'auto'),
      display: isBeside ? undefined : 'block',
      clear: isBeside ? 'none' : 'both'
    },
    invoiceTotalLableStyle: {
      ...labelStyle(invoice.summarySnippetType),
      fontSize: percent(invoice.invoiceTotalLable?.fontSize)
    },
    invoiceTotalStyle: {
      fontSize: percent(invoice.invoiceTotalLable?.fontSize),
      fontWeight: boldIf(invoice.invoiceTotal?.fontBold)
    },
    inWordsLableStyle: {
      fontSize: percent(invoice.inWordsLable?.fontSize),
      fontWeight: boldIf(invoice.inWordsLable?.fontBold)
    },
    inWordsTextStyle: {
      fontSize: percent(invoice.inWordsText?.fontSize),
      fontWeight: boldIf(invoice.inWordsText?.fontBold)
    },
    inWordsTextStyleAlign: { textAlign: invoice.inWordsText?.align || 'left' }
  } satisfies Record<string, CSSProperties>
}

function footStyles(invoice: InvoiceSettings) {
  const sideMargin = invoice.footNoteAlign === 'center' ? 'auto' : 0
  return {
    signStyle: { marginTop: mm(invoice.signTopMargin), marginBottom: mm(invoice.signBottomMargin) },
    signHrStyle: { width: mm(invoice.signLineWidth) },
    footStyle: {
      fontSize: mm(invoice.footNoteFontSize),
      marginLeft: sideMargin,
      marginRight: sideMargin,
      textAlign: invoice.footNoteAlign || 'center'
    },
    footSnippetStyle: labelStyle(invoice.footSnippetType === 'star' ? 'none' : invoice.footSnippetType),
    greetingNoteStyle: {
      fontSize: px(invoice.greetingNoteFontSize),
      textAlign: invoice.greetingNoteTextAlign,
      marginTop: px(invoice.greetingsNotesTopMargin)
    },
    youSavedStyle: { fontSize: px(invoice.youSavedFontSize), textAlign: invoice.youSavedTextAlignment }
  } satisfies Record<string, CSSProperties>
}

function stampStyle(stamp: StampStyle = {}): CSSProperties {
  const place = (value: Typed) => (isSet(value) ? `${value}%` : undefined)
  return {
    position: 'fixed',
    left: place(stamp.left),
    top: place(stamp.top),
    bottom: place(stamp.bottom),
    right: place(stamp.right),
    border: `1px solid ${stamp.borderColor ?? ''}`.trim(),
    backgroundColor: stamp.backgroundColor,
    color: stamp.color,
    opacity: stamp.opacity,
    fontSize: px(stamp.fontSize),
    transform: isSet(stamp.transform) ? `rotate(${stamp.transform}deg)` : undefined,
    paddingLeft: px(stamp.paddingLeft),
    paddingRight: px(stamp.paddingRight),
    paddingTop: px(stamp.paddingTop),
    paddingBottom: px(stamp.paddingBottom)
  }
}

type Typed = number | string | undefined

const isSet = (value: Typed) => Boolean(value) && Number(value) !== 0
const withUnit = (unit: string) => (value: Typed) =>
  value === undefined || value === '' ? undefined : `${value}${unit}`
const mm = withUnit('mm')
const px = withUnit('px')
const mmOr = <Fallback>(value: Typed, fallback: Fallback) => (isSet(value) ? `${value}mm` : fallback)
const percent = (value: Typed) => `${isSet(value) ? value : 100}%`

const boldIf = (isBold?: boolean) => (isBold ? 'bold' : 'normal')
const side = (float?: 'left' | 'right' | 'center') => (float === 'center' ? 'none' : float)

/** What is switched off keeps its place, so that its neighbours stay where the settings put them. */
const visibleIf = (isVisible?: boolean) =>
  isVisible ? { color: 'black', opacity: 1 } : { color: 'transparent', opacity: 0 }

const labelStyle = (type?: string) => ({
  display: type === 'none' ? 'none' : 'inline',
  fontWeight: type === 'bold' ? 'bold' : undefined
})
