/*
 * Builds the settings document of a new shop by spreading groups of sections into one object, some
 * of them depending on the kind of shop. The same object is the model for the rest of the settings
 * code: its type is `SettingsDocument`, the check of what terminals send is derived from its
 * shape, and existing shops are filled up from it. A key added or a value of another kind here
 * therefore reaches all three. Constants that are shared with other modules are cloned, so a
 * caller may change its result freely.
 */
import { ROUND_OFF_METHODS, type RoundOffMethod } from '../../src/common/numbers/rounding'
import type { AppType } from '../appTypes'
import { DEFAULT_PRICE_PROFILE_ID } from '../baseIds'
import { barcodeSettings } from './barcodeSettings'
import { invoiceSettings, paperReceipt, softReceipt } from './invoiceSettings'

/**
 * A terminal's copy is accepted only under this very id, so another value here would refuse the
 * copies that terminals already hold.
 */
export const SETTINGS_ID = 'tendrikApplicationSettings_'

/**
 * Used for the policy itself and for its copy in the receipt's settings, so that both start out
 * equal. Later `followOwner` copies the first over the second.
 */
const RETURN_POLICY = 'Items once sold will not be allowed to return'
const PAYMENT_TYPES = ['Cash', 'Cheque', 'Debit Card', 'Credit Card']

/**
 * The shop's settings as a new server starts with them: one can trade with them at once, since many have no screen.
 * Every top-level key is a section that is saved as a whole.
 */
export function defaultSettings(locationName: string, appType: AppType = 'retail') {
  const isRestaurant = appType === 'restaurant'
  // A section name must occur in one group only, since a later spread would silently replace an
  // earlier one. For a shop that exists, `todaysSettings` takes a value from here where its own is
  // missing, while the sections in its `PROGRAM_SECTIONS` are replaced as a whole.
  return {
    _id: SETTINGS_ID,
    ...shopSections(locationName),
    ...displaySections(),
    ...printSections(isRestaurant),
    ...salesSections(),
    ...itemSections(isRestaurant),
    ...messageSections(),
    ...serverSections(),
    terminalConfigs: [
      'invoiceSettings',
      'barcode',
      'enableSMS',
      'enableEmail',
      'kotPrinter',
      'shopLogo',
      'salesConfig'
    ],
    /** Terminal name to the sections that it has for itself. */
    terminals: {} as Record<string, Record<string, unknown>>
  }
}

/**
 * Derived from the defaults, so it cannot drift from them. That is why some values are cast:
 * without it, 'onTotal' would be typed as any string and an empty list could not tell what it
 * holds.
 */
export type SettingsDocument = ReturnType<typeof defaultSettings> & {
  _rev?: string
  customerApp?: { apiUrl3?: string }
}

/**
 * The name is entered twice, as location and as company. From then on `withLocationName` lets the
 * company lead: if it becomes "Tea House", so does the location, while an emptied company leaves
 * the location as it was.
 */
function shopSections(locationName: string) {
  return {
    locationName: { desc: 'Name of the shop location', value: locationName },
    restaurantLogo: {},
    shopLogo: { path: '', position: '', width: '', height: '' },
    ownersInfo: {
      desc: '',
      company: locationName,
      companyAbout: '',
      address: '',
      /** Clients take it from the GSTIN. */
      state: '',
      website: '',
      email: '',
      emailPassword: '',
      phone: '',
      fax: '',
      gstin: '',
      bank: '',
      bankBranch: '',
      bankIFSC: '',
      bankAC: '',
      bankExtraInfo: '',
      isDistributor: false,
      distributorEmail: ''
    },
    returnPolicy: { desc: '', policyMessage: RETURN_POLICY },
    customersLoyality: { desc: '', loyalityPercentage: 0, loyalityValidity: 0 },
    tableReservations: { desc: '', MinReservationDuration: 30 },
    maxCustomerOnTableTime: { desc: '', value: 30 }
  }
}

/**
 * The number of decimals stands in two places that do not follow each other. Returns are reckoned
 * with the one in `numberFormat`, which may be text such as "2", so convert it with `Number`
 * before use.
 */
function displaySections() {
  return {
    currencySymbol: { desc: '', value: 'Rs ' },
    currencySide: { desc: 'currency side. Left/Right', value: 0 },
    thousandsSeparator: { desc: '', value: ',' },
    decimalPoint: { desc: '', value: '.' },
    decimalDigits: { desc: '', value: 2 },
    numberFormat: {
      roundOffMethod: 'none' as RoundOffMethod,
      roundOffOptions: ROUND_OFF_METHODS.map(name => ({ name })),
      /** Text once it was typed on the settings screen. */
      decimalDigits: 2 as number | string
    },
    language: { desc: '', value: 'en' },
    dateTime: {
      desc: '',
      timeformat: 'HH:mm:ss',
      dateformat: 'YYYY-MM-DD',
      dateAngularformat: 'yyyy-MM-dd',
      timezone: 'Asia/Kolkata'
    },
    linesPerPage: { desc: '', value: 25 },
    easyProcess: { desc: '', value: false },
    reportSettings: { desc: '', inputRandeMthd: 'byDate' }
  }
}

/**
 * The kind of shop turns several switches in opposite directions: a restaurant prints kitchen
 * tickets but shows no return policy or signature, and any other shop does the reverse.
 */
function printSections(isRestaurant: boolean) {
  const silently = { printSilently: true, printReceiptByDefault: true }
  return {
    invoiceSettings: {
      ...structuredClone(invoiceSettings),
      returnPolicy: RETURN_POLICY,
      showReturnPolicy: !isRestaurant,
      showSign: !isRestaurant,
      printInvoiceFromRestaurant: isRestaurant
    },
    paperReceipt: structuredClone(paperReceipt),
    softReceipt: structuredClone(softReceipt),
    /** A waiter's phone goes back to the tables instead, and its receipts come out at the server's machine. */
    cloudPrintOnMobile: !isRestaurant,
    kotPrinter: {
      ...silently,
      settings: { desc: 'KOT Printer Settings' },
      enablePrint: isRestaurant,
      kotCopy: 1,
      printKOTByDefault: isRestaurant
    },
    serverPrinter: { ...silently, settings: { desc: 'TendrikServer Printer Settings' } },
    ReceiptData: { desc: '', sales_printer: '', Kot_printer: '', receiptCopy: 1, kotCopy: 1, width: 100 },
    taxDisplayInReceipt: { method: 'byNames', options: [{ method: 'byNames' }, { method: 'byPercent' }] },
    barcode: structuredClone(barcodeSettings),
    HSN: { retail: 'HSN', restaurant: 'HSN/SAC', petrolbunk: 'HSN' },
    invoice: {
      desc: '',
      recvInvoiceFormat: '$CO',
      salesInvoiceFormat: '$CO',
      useInvoiceTemplate: '1',
      invoiceDefaultComments: 'This is a default comment',
      invoiceEmailMessage: 'Dear $CU, In attachment the receipt for sale $INV',
      starting_invoice_number: 0
    }
  }
}

/**
 * The list of later invoice runs starts empty although the current run is 1. Run 1 thus has no
 * entry, and its prefixes come from `invoiceDefaultCheckpoint`: a return gets "SR".
 */
function salesSections() {
  return {
    salesConfig: {
      desc: '',
      /** What the on-bill discount is a part of: the bill total or its taxable amount. */
      discountMethod: 'onTotal' as 'onTotal' | 'onTaxable',
      defaultDiscountByMethod: 'percent' as 'percent' | 'value',
      showOtgPopup: true,
      pProfileId: DEFAULT_PRICE_PROFILE_ID
    },
    discount: { desc: '', defaultSalesDiscount: 0, showTotalDiscount: true },
    tax: { desc: '', viewAllTaxes: false, taxes: { VAT: 0 } as Record<string, number>, itemPricesIncludesTax: false },
    taxProfile: { desc: '', id: 0 },
    creditPaymentOptions: Object.fromEntries(PAYMENT_TYPES.map(name => [name, name])),
    creditPaymentTerms: { days: 'days', weeks: 'weeks', months: 'months' },
    creditPaymentDefaultValue: { desc: '', payment_terms: 'days', days: 30, pymentsWarningDays: 10 },
    paymentTerms: { desc: '', value: [...PAYMENT_TYPES] },
    defaultPaymantTerms: { desc: '', defaultPayTerm: 'Cash' },
    /** The first run of invoice numbers, and the runs after it. */
    invoiceDefaultCheckpoint: { prefix: 'INV', sReturnPrefix: 'SR', recPrefix: 'PUR', recReturnPrefix: 'PR' },
    invoiceCheckpointValue: [] as { value: number; prefix: string; sReturnPrefix: string }[],
    invoiceCurrentCheckpoint: 1,
    weighingMachine: { desc: '', enable: false, showPopup: false }
  }
}

/**
 * `itemType` and `imeiCount` are among the program's sections, so a change here also reaches
 * existing shops. `itemSettings` is the shop's own and only gets fields that it lacks.
 */
function itemSections(isRestaurant: boolean) {
  return {
    itemSettings: {
      desc: '',
      allowExpiredStockSale: false,
      enableLowInventoryNotification: false,
      enablePriceProfiles: !isRestaurant,
      enableMultipleUnits: true
    },
    itemType: { Prepared: 'Prepared', Ingredient: 'Ingredient', Normal: 'Normal', Liquor: 'Liquor' },
    imeiCount: { desc: '', minValue: 0, maxValue: 4 },
    receivingCalculateAveragePrice: { desc: '', value: true }
  }
}

/**
 * Messages start switched off. A stored `false` counts as the owner's choice and is kept when
 * defaults are filled in; only null or a missing value is replaced.
 */
function messageSections() {
  return {
    enableSMS: {
      desc: '',
      value: false,
      afterSale: false,
      afterPurchase: false,
      toOwner: false,
      toCustomer: false,
      saleSMS: 'Dear CUSTOMER, Your bill is Rs. AMOUNT against Invoice SALEID. Thanks for shopping with COMPANY',
      creditSMS: 'Dear CUSTOMER, Please pay due bill of Rs. AMOUNT before DATE',
      promoSMS: 'Dear customer, thanks for shopping with us.'
    },
    smsCounter: { desc: '', transCounter: 0, promoCounter: 0, transQuota: 0, promoQuota: 0 },
    enableEmail: {
      desc: '',
      value: false,
      afterSale: false,
      toOwner: false,
      toCustomer: false,
      toOthers: false,
      othersEmail: null as string | null
    }
  }
}

/**
 * A shop that has stored these paths keeps them, even if the defaults change.
 */
function serverSections() {
  return {
    databaseLocation: { desc: '', path: 'C:/Tendrik/CouchDB' },
    backUpLocation: { desc: '', linux: './data/backUps', windows: 'C:/ProgramData/RUZivedaDu/backUps', frequency: 7 },
    autoUpdate: false
  }
}
