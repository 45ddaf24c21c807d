/**
 * A few transactions as the shop stores them, for the tests of all that is computed from them.
 * They tell one story: customer 12 and supplier 7 have something left to pay.
 */
import { joinFields } from '../../store-server/sales/storedSale/transactionFields'
import type { PersonDocument } from '../../src/people/personDocument'
import {
  PURCHASE_HEADER,
  PURCHASE_LINE,
  PURCHASE_RETURN_HEADER,
  SALE_HEADER,
  SALE_LINE,
  SALE_RETURN_HEADER,
  type FieldOrder,
  type RecordOf
} from '../../src/transactions/documents/fieldOrders'
import type { StoredPayment } from '../../src/transactions/documents/transDoc'

/** The morning of 5 March 2026, in the time of the device. */
export const MARCH_5 = new Date(2026, 2, 5, 10, 7).getTime()
/**
 * Always 24 hours. Where the clocks change in between, the time of day moves by an hour, but from
 * 10:07 the date stays the expected one.
 */
export const DAY_MS = 24 * 60 * 60 * 1000

/** A header or line as it is stored. Fields that are not given are empty. */
export const flat = <Order extends FieldOrder>(order: Order, fields: Partial<RecordOf<Order>>) =>
  joinFields(Object.keys(order), fields as Record<string, string>)

/**
 * What a document holds beside its header. The `lines` are placed by each maker itself, since
 * sales and purchases keep them under other names than returns do.
 */
interface Rest {
  lines?: string[]
  payments?: StoredPayment[]
  mods?: number[]
  bRejected?: boolean
}

/**
 * Payments are stored as JSON text, `[]` when there are none. The other two fields are left out
 * altogether unless given, so a bill that is not rejected has no `bRejected` at all, even if false
 * was passed.
 */
const rest = ({ payments = [], mods, bRejected }: Rest) => ({
  payments: JSON.stringify(payments),
  ...(mods && { mods }),
  ...(bRejected && { bRejected })
})

/**
 * The number stands both beside the header and inside it. The given header fields are spread last
 * and win, but they change only the joined text: another `num` there leaves `_id` and `sale_id` as
 * they are.
 */
export const storedSale = (sale_id: number, header: Partial<RecordOf<typeof SALE_HEADER>>, more: Rest = {}) => ({
  _id: `sale_${sale_id}`,
  sale_id,
  sales_info: flat(SALE_HEADER, {
    _id: `sale_${sale_id}`,
    num: sale_id,
    invoicePrefix: 'INV',
    invoiceCheckpoint: 1,
    ...header
  }),
  sale_items: more.lines ?? [],
  ...rest(more)
})

/**
 * A return names its sale by `parentId` in the header. That sale's `mods` lists the number of the
 * return, so the two have to be kept in step by hand.
 */
export const storedSaleReturn = (
  id: number,
  header: Partial<RecordOf<typeof SALE_RETURN_HEADER>>,
  more: Rest = {}
) => ({
  _id: `saleReturn_${id}`,
  id,
  info: flat(SALE_RETURN_HEADER, { _id: `saleReturn_${id}`, ...header }),
  items: more.lines ?? [],
  ...rest(more)
})

/**
 * Purchases go by `receiving_id`, which is a number both in the document and in the fields given
 * for its header.
 */
export const storedPurchase = (
  receiving_id: number,
  header: Partial<RecordOf<typeof PURCHASE_HEADER>>,
  more: Rest = {}
) => ({
  _id: `receiving_${receiving_id}`,
  receiving_id,
  receivings_info: flat(PURCHASE_HEADER, { _id: `receiving_${receiving_id}`, receiving_id, ...header }),
  receiving_items: more.lines ?? [],
  ...rest(more)
})

/**
 * The `id` is text among the header's fields but a number in the document itself.
 */
export const storedPurchaseReturn = (
  id: number,
  header: Partial<RecordOf<typeof PURCHASE_RETURN_HEADER>>,
  more: Rest = {}
) => ({
  _id: `receivingReturn_${id}`,
  id,
  info: flat(PURCHASE_RETURN_HEADER, { _id: `receivingReturn_${id}`, id: String(id), ...header }),
  items: more.lines ?? [],
  ...rest(more)
})

/** Two at 118 with 18 % GST in the price: 200 and 36 tax. */
export const TEA = {
  name: 'Green tea, 250 g',
  category: 'Drinks',
  hsn: '0902',
  item_id: 4,
  ItemType: 'Normal',
  unit: 'Packet',
  unitId: '3',
  baseUnitId: '3',
  line: 1,
  quantity_purchased: 2,
  purchasePrice: 70,
  sellingPrice: 118,
  mrp: 120,
  bSPTaxInclusive: true,
  itemTaxList: [
    { name: 'CGST', percent: 9 },
    { name: 'SGST', percent: 9 }
  ],
  taxes: { CGST: 18, SGST: 18, IGST: 0, CESS: 0, Total: 36 },
  total: 236,
  subTotal: 200
} satisfies Partial<RecordOf<typeof SALE_LINE>>

/** The same tea from its supplier: ten at 70 and tax. */
export const TEA_BOUGHT = {
  name: TEA.name,
  hsn: TEA.hsn,
  item_id: 4,
  line: 1,
  quantity_purchased: 10,
  unitId: '3',
  baseUnitId: '3',
  unitsInfo: { 3: { refUnitId: 3, factor: 1, purchasePrice: 70, mrp: 120, pProfilesData: {} } },
  itemTaxList: TEA.itemTaxList,
  total: 826,
  subTotal: 700
} satisfies Partial<RecordOf<typeof PURCHASE_LINE>>

/**
 * The line arrays are shared by several samples below, so adding to one in place would change them
 * all.
 */
const lines = [flat(SALE_LINE, TEA)]
const linesBought = [flat(PURCHASE_LINE, TEA_BOUGHT)]
/**
 * An array, so that it can be the whole list of payments or be spread among others.
 */
const onCredit = (payment_amount: number) => [{ payment_type: 'Sale on credit', payment_amount }]
/**
 * The number must stay that of `CUSTOMER` below, or these bills would belong to nobody in the
 * samples.
 */
const anna = { customer_id: 12, customer: 'Anna Rao', employee_id: 'cashier' }

/** In the order of time, a day apart. */
export const SALES = {
  cash: storedSale(
    1,
    { sale_time: MARCH_5, employee_id: 'admin', total: 236, wcInfo: { name: 'Ravi', phone_number: '9000000001' } },
    {
      lines,
      payments: [{ payment_type: 'Cash', payment_amount: 300, returnAmt: 64 }]
    }
  ),
  /** 136 were left on credit: 20 paid since, 16 given back by the return, 100 still due. */
  partlyPaid: storedSale(
    2,
    { ...anna, sale_time: MARCH_5 + DAY_MS, total: 236, pending_amount: 116 },
    {
      lines,
      payments: [
        { payment_type: 'Cash', payment_amount: 100 },
        ...onCredit(136),
        { payment_type: 'Cash', payment_amount: 20, dp: 'saleCredit', date: MARCH_5 + 9 * DAY_MS }
      ],
      mods: [1]
    }
  ),
  givenBack: storedSale(
    3,
    { ...anna, sale_time: MARCH_5 + 2 * DAY_MS, total: 236, pending_amount: 236 },
    { lines, payments: onCredit(236), mods: [2] }
  ),
  rejected: storedSale(
    4,
    { ...anna, sale_time: MARCH_5 + 3 * DAY_MS, total: 236, pending_amount: 236 },
    { lines, payments: onCredit(236), bRejected: true }
  ),
  unpaid: storedSale(
    5,
    { ...anna, sale_time: MARCH_5 + 4 * DAY_MS, total: 50, pending_amount: 50 },
    { payments: onCredit(50) }
  )
}

/**
 * The totals fit the sales they belong to. The 46 for sale 2 are 16 taken off the credit and 30 in
 * cash: its `pending_amount` of 116 is 136 less the 20 paid since, and the 16 bring it to 100.
 * Sale 3 had 236 pending and gets all 236 back, so nothing is left. The rejected return names sale
 * 5, which has no `mods`, so its 50 stay due.
 */
export const SALE_RETURNS = {
  ofPartlyPaid: storedSaleReturn(
    1,
    { ...anna, time: MARCH_5 + 5 * DAY_MS, parentId: 2, total: 46 },
    {
      lines,
      payments: [...onCredit(16), { payment_type: 'Cash', payment_amount: 30 }]
    }
  ),
  ofGivenBack: storedSaleReturn(
    2,
    { ...anna, time: MARCH_5 + 6 * DAY_MS, parentId: 3, total: 236 },
    { lines, payments: onCredit(236) }
  ),
  rejected: storedSaleReturn(
    3,
    { ...anna, time: MARCH_5 + 7 * DAY_MS, parentId: 5, total: 50 },
    { payments: onCredit(50), bRejected: true }
  )
}

/**
 * The same supplier as `SUPPLIER` below, joined by the number 7.
 */
const supplier = { supplier_id: 7, supplier: 'Hill Farms', employee_id: 'admin' }

/**
 * The 826 are 700 for the tea and 126 tax, all on credit, so `pending_amount` equals the total.
 */
export const PURCHASES = {
  onCredit: storedPurchase(
    1,
    { ...supplier, receiving_time: MARCH_5, total: 826, pending_amount: 826 },
    {
      lines: linesBought,
      payments: [{ payment_type: 'Purchase On Credit', payment_amount: 826 }],
      mods: [1]
    }
  )
}

/**
 * A tenth of the purchase, taken off the credit: 826 less 82.6 leaves 743.4 to pay. The purchase's
 * own `pending_amount` stays at 826, so whoever works out the debt has to subtract the return.
 */
export const PURCHASE_RETURNS = {
  ofOnCredit: storedPurchaseReturn(
    1,
    { ...supplier, time: MARCH_5 + DAY_MS, parentId: 1, total: 82.6 },
    {
      lines: linesBought,
      payments: [{ payment_type: 'Purchase On Credit', payment_amount: 82.6 }]
    }
  )
}

/**
 * The terms are two weeks, given as a number, while the supplier's one month is given as text.
 * Code that reads the terms meets both kinds in these samples.
 */
export const CUSTOMER: PersonDocument = {
  _id: 'customer_12',
  person_id: 12,
  first_name: 'Anna',
  last_name: 'Rao',
  email: 'anna@example.com',
  phone_number: '9000000012',
  payment_terms: 'weeks',
  by_weeks: 2
}

/** Known by the company alone, as many suppliers are. */
export const SUPPLIER: PersonDocument = {
  _id: 'supplier_7',
  person_id: 7,
  company_name: 'Hill Farms',
  payment_terms: 'months',
  by_months: '1'
}

/** Copies: what reads a document may change it. */
export const storedSamples = () =>
  structuredClone(
    [SALES, SALE_RETURNS, PURCHASES, PURCHASE_RETURNS]
      .flatMap(group => Object.values<{ _id: string }>(group))
      .concat(CUSTOMER, SUPPLIER)
  )
