/** Layout, content, printers and copies of the sales receipt and the tax invoice. */
import type { TypedNumber } from './setting'

/** On paper. 0 and nothing mean automatic, unless the field says otherwise. */
type Millimetres = TypedNumber
type Side = 'left' | 'right' | 'center'
type TextAlign = 'left' | 'right' | 'center' | 'justify'

/** How the label before a value is printed; any other text prints it plainly. */
export type LabelStyle = 'bold' | 'none' | 'plain'

interface Printing {
  salesPrinter?: string
  /** For KOTs whose item category names no printer. */
  kotPrinter?: string
  /** Its whole part counts; 0 or nothing prints no copy. */
  receiptCopy?: TypedNumber
  landscape?: boolean
  disablePrinterMargin?: boolean
  /** A sale asks for printing only when both are on. */
  printReceiptByDefault?: boolean
  printInvoice?: boolean
  printInvoiceFromRestaurant?: boolean
  /** Sales screens take a copy of it; nothing follows from it yet. */
  enableReprint?: boolean
}

interface Page {
  /** "auto" is Arial. */
  fontFamily?: string
  bodyFontWeight?: TypedNumber
  padding?: Millimetres
  bodyMarginTop?: Millimetres
  bodyMarginBottom?: Millimetres
  bodyMarginLeft?: Millimetres
  bodyMarginRight?: Millimetres
  /** Also "auto". */
  bodyWidthPerc?: Millimetres
  /** Around the body. Only without `pageBorder`, which frames each page. */
  showBorder?: boolean
  pageBorder?: boolean
  bodyBorderSize?: Millimetres
  /** "Qty" for "Quantity" and the like. */
  shortWord?: boolean
  /** A dot after the company and the customer block. */
  showDot?: boolean
}

interface Head {
  showHead?: boolean
  /** The older layout of the head. */
  oldHead?: boolean
  headFontSize?: Millimetres
  spaceAfterHead?: Millimetres
  showTitle?: boolean
  title?: string
  titleFontSize?: Millimetres
  showLogo?: boolean
  logoWidth?: Millimetres
  logoHeight?: Millimetres
  logoFloat?: Side
  spaceAfterLogo?: Millimetres
  /** How the labelled lines of the head are displayed: "block" puts each on its own line. */
  headSnippetParentType?: string
  headSnippetType?: LabelStyle
}

interface CompanyBlock {
  showCompanyInfo?: boolean
  showCompanyName?: boolean
  companyNameFontSize?: Millimetres
  companyNameFontFamily?: string
  showCompanyAbout?: boolean
  showCompanyAddress?: boolean
  showCompanyPhone?: boolean
  showCompanyEmail?: boolean
  showCompanyGSTIN?: boolean
  showCompanyStateCode?: boolean
  companyHeadWidth?: Millimetres
  headCompanyFloat?: Side
  companyHeadTextAlign?: TextAlign
}

interface CustomerBlock {
  /** When off, the block keeps its place. */
  showCustomerInfo?: boolean
  showCustomerName?: boolean
  showCustomerAddress?: boolean
  showCustomerPhone?: boolean
  showCustomerEmail?: boolean
  showCustomerGSTIN?: boolean
  showCustomerStateCode?: boolean
  customerHeadWidth?: Millimetres
  headCustomerFloat?: Side
  customerHeadTextAlign?: TextAlign
  customerHeadMarginTop?: Millimetres
  customerHeadClear?: 'left' | 'right' | 'both' | 'none'
  /** Of the heading "Buyer Details"; in pixels. */
  customerDetailsHeaderFontSize?: TypedNumber

  showShippingInfo?: boolean
  shippingHeadWidth?: Millimetres
  headShippingFloat?: Side
  shippingHeadTextAlign?: TextAlign
  shippingHeadMarginTop?: Millimetres
}

interface InvoiceDetails {
  showInvoiceInfo?: boolean
  infoSnippetType?: LabelStyle
  labelInfoBoxWidth?: Millimetres
  labelInfoBoxMarginTop?: Millimetres
  showInvoiceNumber?: boolean
  /** Printed before " No.:". */
  invoiceNoLabel?: string
  showInvoiceTime?: boolean
  showInvoiceDate?: boolean
  showTableNo?: boolean
  showOrderNo?: boolean
  showEmployee?: boolean
  showPlaceOfSupply?: boolean
}

interface ItemTable {
  midFontSize?: Millimetres
  listFontWeight?: TypedNumber
  minHeightOfCart?: Millimetres
  /** Lines between rows, between columns, or around every cell. */
  borderType?: 'row' | 'column' | 'grid'
  showSNum?: boolean
  showItemName?: boolean
  showVariants?: boolean
  showSerialNum?: boolean
  showIMEI?: boolean
  showBatchId?: boolean
  showExpiryDate?: boolean
  showQuantity?: boolean
  showUnit?: boolean
  /** The column "Barcode". */
  showItemNumber?: boolean
  showHSN?: boolean
  showMRP?: boolean
  showWarranty?: boolean
  showPrice?: boolean
  showPriceExTax?: boolean
  showDiscTotal?: boolean
  showDiscPrice?: boolean
  showTaxableAmt?: boolean
  /** A column for each tax of the sale. */
  showGSTAmt?: boolean
  showGSTOnlyAmt?: boolean
  showGSTOnlyPercent?: boolean
  showDiscount?: boolean
  showTotalWithTax?: boolean
}

interface Summary {
  showSummary?: boolean
  saleSummaryWidth?: Millimetres
  /** Summary and tax breakup stand side by side. */
  isTaxInSameRow?: boolean
  summarySnippetType?: LabelStyle
  showSummaryDiscount?: boolean
  /** The discount on the whole bill: its percentage, its amount. */
  showSpotDiscountPerc?: boolean
  showSpotDiscountAmt?: boolean
  showTotalTax?: boolean
  showInvoiceTotal?: boolean
  showAmountInWord?: boolean
  showPayments?: boolean
  showChangeDue?: boolean
  showCreditDetail?: boolean
  showBankDetails?: boolean
  invoiceTotalLable?: TextStyle
  invoiceTotal?: TextStyle
  inWordsLable?: TextStyle
  inWordsText?: TextStyle & { align?: TextAlign }
}

interface TaxBreakup {
  showTaxBreakings?: boolean
  taxBreakingLabel?: string
  /** By tax name, by name and percentage, or tables by tax rate and by HSN code. */
  taxDisplayType?: 'byName' | 'byTax' | 'detailed' | 'hsn'
  showDefaultTaxBreak?: boolean
  taxBreakWidth?: Millimetres
}

interface Signatures {
  showSign?: boolean
  showCustomerSign?: boolean
  showCompanySign?: boolean
  signLineWidth?: Millimetres
  signTopMargin?: Millimetres
  signBottomMargin?: Millimetres
}

/** A line is printed when it is switched on and has a text, in which "**" begins a new line. */
interface Foot {
  showFoot?: boolean
  footNoteFontSize?: Millimetres
  footNoteAlign?: TextAlign
  footSnippetType?: LabelStyle | 'star'
  /** The sale's own comment. */
  showComment?: boolean
  showDeclarationNote?: boolean
  declarationNote?: string
  showAdditionalNote?: boolean
  additionalNote?: string
  showSubNote?: boolean
  subNote?: string
  showReturnPolicy?: boolean
  returnPolicy?: string
  showTnC?: boolean
  TnC?: string
  /** Title of the return receipt. */
  invoiceTitle?: string
}

interface TextStyle {
  /** In percent of the normal size. */
  fontSize?: TypedNumber
  fontBold?: boolean
}

/** A stamp on the page, such as "Duplicate". Its place is in percent of the page, other lengths are pixels. */
export interface StampStyle {
  left?: TypedNumber
  top?: TypedNumber
  bottom?: TypedNumber
  right?: TypedNumber
  borderColor?: string
  backgroundColor?: string
  color?: string
  opacity?: TypedNumber
  fontSize?: TypedNumber
  /** Rotation in degrees. */
  transform?: TypedNumber
  paddingLeft?: TypedNumber
  paddingRight?: TypedNumber
  paddingTop?: TypedNumber
  paddingBottom?: TypedNumber
}

/** Sizes and margins in pixels. */
interface Notes {
  aboutCompany?: TextStyle
  originalDuplicateTextCss?: StampStyle
  greetingNoteFontSize?: TypedNumber
  greetingNoteTextAlign?: TextAlign
  greetingsNotesTopMargin?: TypedNumber
  youSavedFontSize?: TypedNumber
  youSavedTextAlignment?: TextAlign
}

export interface InvoiceSettings
  extends
    Printing,
    Page,
    Head,
    CompanyBlock,
    CustomerBlock,
    InvoiceDetails,
    ItemTable,
    Summary,
    TaxBreakup,
    Signatures,
    Foot,
    Notes {}
