/** The shop's settings. Any section or field may be missing: it then counts as off, empty or zero. */
import { z } from 'zod'
import { any, fields, map, optional, record } from '../promises'

/**
 * Puts `desc` in front of the given names, so that no section has to list it: `section('value')`
 * takes `desc` and `value`. The whole section is optional, since a shop need not have stored it.
 * This serves only sections whose fields are plain names; one with records inside, such as
 * `invoiceSettings`, has to be built by hand.
 */
const section = (names: string) => optional(record(fields(`desc ${names}`)))

/**
 * The look of one piece of text on an invoice, and not the string type that other documents import
 * under the same name. It is a record of three fields, shared by the labels, totals and company
 * lines in `invoiceSettings`, so a field added here is added to each of them.
 */
const text = record(fields('fontSize fontBold align'))

/**
 * Built without `section` because some of its fields are records of their own, which a list of
 * names can't describe. That is why `desc` is written out here, and why `optional` is added only
 * where `sections` takes it in. The names are the keys of the stored document and have to match it
 * letter by letter: `showInvoiceTotal` and `showInvoiveTotal` are two different fields, as are
 * `declarationNote` and `declaration_note`. Tidying a spelling here would cut the stored field
 * from the answer. The blank lines only group the names by their place on the invoice.
 */
const invoiceSettings = record({
  ...fields(
    `desc

    salesPrinter kotPrinter receiptCopy landscape disablePrinterMargin printReceiptByDefault printInvoice
    printInvoiceFromRestaurant enableReprint

    fontFamily bodyFontWeight padding bodyMarginTop bodyMarginBottom bodyMarginLeft bodyMarginRight bodyWidthPerc
    showBorder bodyBorderSize pageBorder shortWord showDot

    showHead oldHead headFontSize spaceAfterHead showTitle title titleFontSize showLogo logoWidth logoHeight logoFloat
    spaceAfterLogo showCompanyInfo showCompanyName companyNameFontSize companyNameFontFamily showCompanyAbout
    showCompanyAddress showCompanyPhone showCompanyEmail showCompanyGSTIN showCompanyStateCode companyHeadWidth
    headCompanyFloat companyHeadTextAlign headSnippetParentType headSnippetType showCustomerInfo showCustomerName
    showCustomerAddress showCustomerPhone showCustomerEmail showCustomerGSTIN showCustomerStateCode customerHeadWidth
    headCustomerFloat customerHeadTextAlign customerHeadMarginTop customerHeadClear customerDetailsHeaderFontSize
    showShippingInfo shippingHeadWidth headShippingFloat shippingHeadTextAlign shippingHeadMarginTop showInvoiceInfo
    infoSnippetType labelInfoBoxWidth labelInfoBoxMarginTop showInvoiceNumber invoiceNoLabel showInvoiceTime
    showInvoiceDate showTableNo showOrderNo showEmployee showPlaceOfSupply

    midFontSize listFontWeight minHeightOfCart borderType showSNum showItemName showVariants showSerialNum showIMEI
    showBatchId showExpiryDate showQuantity showUnit showItemNumber showHSN showMRP showWarranty showPrice
    showPriceExTax showDiscTotal showDiscPrice showTaxableAmt showGSTAmt showGSTOnlyAmt showGSTOnlyPercent
    showDiscount showTotalWithTax

    showSummary saleSummaryWidth isTaxInSameRow summarySnippetType showSummaryDiscount showSpotDiscountPerc
    showSpotDiscountAmt showTotalTax showInvoiceTotal showAmountInWord showPayments showChangeDue showCreditDetail
    showBankDetails showTaxBreakings taxBreakingLabel taxDisplayType showDefaultTaxBreak taxBreakWidth

    showSign showCustomerSign showCompanySign signLineWidth signTopMargin signBottomMargin showFoot footNoteFontSize
    footNoteAlign footSnippetType showComment showDeclarationNote declarationNote showAdditionalNote additionalNote
    showSubNote subNote showReturnPolicy returnPolicy showTnC TnC invoiceTitle greetingNoteFontSize
    greetingNoteTextAlign greetingsNotesTopMargin youSavedFontSize youSavedTextAlignment

    showTaxPerc showTotalWtChargesNDisc showLoyalityInfo declaration_note additional_note sub_note
    showCustomerSignature kotCopy logoPath showTotalTaxableAmt showInvoiveTotal showTotalDiscount`
  ),
  invoiceTotalLable: optional(text),
  invoiceTotal: optional(text),
  inWordsLable: optional(text),
  inWordsText: optional(text),
  aboutCompany: optional(text),
  originalDuplicateTextCss: optional(
    record(
      fields(
        `left top bottom right borderColor backgroundColor color opacity fontSize transform
        paddingLeft paddingRight paddingTop paddingBottom`
      )
    )
  )
})

/**
 * Used twice by `settings`: spread into the document itself, and as the record of each terminal. A
 * section added here can therefore be set for the shop and for a single terminal alike. How much
 * is held against the contract differs. `section` names each field, and what it doesn't name is
 * left out. `map(any)` is for sections whose keys are data, such as an app type, so they can't be
 * listed here. A bare `any` lets the whole value through as it is, whatever its form.
 */
const sections = {
  locationName: section('value'),
  ownersInfo: section(
    `company companyAbout address state website email emailPassword phone fax gstin
    bank bankBranch bankIFSC bankAC bankExtraInfo isDistributor distributorEmail manufacturer`
  ),
  shopLogo: section('path position width height'),
  returnPolicy: section('policyMessage'),
  tableReservations: section('MinReservationDuration'),
  backUpLocation: section('linux windows frequency'),

  currencySymbol: section('value'),
  /** 0: before the amount. */
  currencySide: section('value'),
  thousandsSeparator: section('value'),
  decimalPoint: section('value'),
  /** A number that was typed is stored as text. */
  numberFormat: section('decimalDigits qtyDecimalDigits showQuantityInExpont roundOffMethod roundOffOptions'),
  dateTime: section('dateformat timeformat dateAngularformat timezone'),
  language: section('value'),
  linesPerPage: section('value'),
  easyProcess: section('value'),
  reportSettings: section('inputRandeMthd'),

  invoiceSettings: optional(invoiceSettings),
  paperReceipt: section(
    `hsn_display discount_display varients_display serialNo_display imei_display tax_display mrp_display lineNo_display
    printHeader printFooter printTopMargin printLeftMargin printBottomMargin printRightMargin receiptShowTaxes
    showLoyalityInfo headerFont headerInfoFont itemHeaderFont itemInfoFont footerHeaderFont footerInfoFont`
  ),
  cloudPrintOnMobile: any.optional(),
  kotPrinter: section(
    `enablePrint kotCopy printKOTByDefault enableCategoryProfile categoryProfiles printerName
    printSilently printReceiptByDefault settings`
  ),
  serverPrinter: section('printSilently printReceiptByDefault settings'),
  barcode: section(
    `enable designs currentDesign customBarcodeFields bShowZeroStockItemsOrBatches printer orientation margin
    paperWidth paperHeight a4Top a4Bottom a4Left a4Right width height marginRight marginBottom marginTop marginLeft a4
    bLimitCopyHandling nLimitCopy printManually`
  ),
  /** App type to the heading. */
  HSN: optional(map(any)),

  /** Runs of invoice numbers: the first one, those after it, and which is in force. */
  invoiceDefaultCheckpoint: section('value prefix sReturnPrefix recPrefix recReturnPrefix'),
  invoiceCheckpointValue: any.optional(),
  invoiceCurrentCheckpoint: any.optional(),

  salesConfig: section(
    `discountMethod defaultDiscountByMethod showOtgPopup showPackageDetails showPriceConversion pProfileId pProfile
    pProfileSettings barcodeMatchType bEnableBarcodeStrictMatch`
  ),
  discount: section('defaultSalesDiscount showTotalDiscount'),
  tax: section('taxes viewAllTaxes itemPricesIncludesTax identicalPurchaseSalesTax'),
  taxProfile: section('id'),
  creditPaymentDefaultValue: section('payment_terms days pymentsWarningDays'),
  paymentTerms: section('value'),
  defaultPaymantTerms: section('defaultPayTerm'),
  weighingMachine: section('enable showPopup'),

  itemSettings: section(
    `allowExpiredStockSale enableLowInventoryNotification enablePriceProfiles enableIndividualPriceProfiles
    enableMultipleUnits bAutoComputePP bAutoComputeSP bAutoComputeMRP showAllSubCatFrSubCatSelection
    showSubCategoryWiseItems`
  ),
  /** Each type's name to itself. */
  itemType: optional(map(any)),
  imeiCount: section('minValue maxValue'),
  resources: section('directory rootFolder resourceFolder itemImageFolder infoFolder images'),

  enableSMS: section(
    `value afterSale afterPurchase toOwner toCustomer smsAfterAddingCustomer enableEInvoice alwaysAsk
    saleSMS creditSMS smsMessageAfterAddingCustomer promoSMS`
  ),
  smsCounter: section('transCounter promoCounter transQuota promoQuota'),
  enableEmail: section('value afterSale toOwner toCustomer toOthers othersEmail'),

  customerApp: section(
    `apiUrl3 endPoints sseMaxCount bFetchNickNameFromServer bEnableQuorvInvoices sQuorvInvoiceSyncPath
    saleMappingTimeOut lastUpdatedTime bServerPush`
  ),

  /** Only the server knows what they are for. They go back as they came. */
  ...fields(
    `restaurantLogo maxCustomerOnTableTime databaseLocation customersLoyality invoice receivingCalculateAveragePrice
    autoUpdate softReceipt decimalDigits ReceiptData creditPaymentOptions creditPaymentTerms taxDisplayInReceipt
    terminalConfigs`
  )
}

/**
 * One document for the shop, known by the start of its id; what follows the prefix is free, but an
 * id without it fails to parse. Both `_id` and `_rev` are required, unlike the sections. They
 * stand before the spread, so a section of the same name would replace them. `terminals` is not
 * part of `sections`, so a terminal can't hold terminals of its own. Its keys are names that a
 * shop has chosen, hence a map: `{ T1: { language: { value: 'en' } } }` keeps `T1` and gives it
 * one section, while the others are simply absent there.
 */
export const settings = record({
  _id: z.string().startsWith('tendrikApplicationSettings_'),
  /** Comes back unchanged with each save. */
  _rev: z.string(),
  ...sections,
  /** A terminal's name to the sections that it has for itself. */
  terminals: optional(map(record(sections)))
})
