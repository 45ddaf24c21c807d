/*
 * Follows stored transactions from flat texts to records. The first tests hold the field orders to
 * the store server's lists and to fixed places, since a part is known by its position alone. Next
 * come single texts with odd or missing parts, and then whole rows through `parseTransDocs`, with
 * and without documents. The fixtures are shared by the tests, and parsing writes marks onto a
 * document, so documents go in as copies.
 */
import { expect, it } from 'vitest'
import { createTestServices } from '../../../test/harness/testServices'
import { generate } from '../../../store-server/demoData'
import * as written from '../../../store-server/sales/storedSale/transactionFields'
import { flat, MARCH_5, SALE_RETURNS, SALES, storedSaleReturn, TEA } from '../../../test/harness/storedTransactions'
import {
  PURCHASE_HEADER,
  PURCHASE_LINE,
  PURCHASE_RETURN_HEADER,
  SALE_HEADER,
  SALE_LINE,
  SALE_RETURN_HEADER
} from './fieldOrders'
import { parseTransDocs } from './parseTransDocs'
import { readFields } from './readFields'
import type { SaleDoc } from './transDoc'
import { transformSaleDoc } from './transformSaleDoc'

// Comparing the names as lists makes their order count. Two swapped names would give each field
// the other's value without any error.
it('has the fields in the order in which the store server writes them', () => {
  expect(Object.keys(SALE_HEADER)).toEqual(written.SALE_HEADER)
  expect(Object.keys(SALE_LINE)).toEqual(written.SALE_LINE)
  expect(Object.keys(PURCHASE_HEADER)).toEqual(written.PURCHASE_HEADER)
  expect(Object.keys(PURCHASE_LINE)).toEqual(written.PURCHASE_LINE)
})

// Places count from 1, as a person would count parts. In a sale return 5 parts up to `time` and 30
// shared details put `parentId` at 36, and four more make 40.
it.each([
  ['sale returns', SALE_RETURN_HEADER, 40, { 5: 'time', 36: 'parentId' }],
  ['purchases', PURCHASE_HEADER, 24, { 2: 'receiving_time', 17: 'receiving_id' }],
  ['purchase returns', PURCHASE_RETURN_HEADER, 25, { 2: 'time', 17: 'id', 25: 'parentId' }],
  ['purchase lines', PURCHASE_LINE, 28, { 14: 'unitId', 28: 'uniqueDetails' }]
])('has the places that differ in %s', (_what, order, length, places) => {
  const names = Object.keys(order)
  expect(names).toHaveLength(length)
  for (const [place, name] of Object.entries(places)) expect(names[Number(place) - 1]).toBe(name)
})

// The demo data comes in batches, some perhaps without `maindb`, and only ids that begin with
// "sale_" are kept. This ties three things together: the server's writing, the reading here and
// the device's own computation.
it('reads sales as the store server wrote them, and comes to the same money', async () => {
  const { computeUtils } = createTestServices()
  const sales: SaleDoc[] = []
  for await (const { maindb = [] } of generate({ sales: 40, customers: 10 })) {
    sales.push(
      ...maindb.filter(({ _id }) => _id.startsWith('sale_')).map(doc => transformSaleDoc(doc, 'sale') as SaleDoc)
    )
  }
  expect(sales).toHaveLength(40)
  for (const { _id, sale_id, sales_info, sale_items, payments } of sales) {
    expect(sales_info).toMatchObject({ _id, num: sale_id, invoicePrefix: 'INV', bHomeDelivery: 'false' })
    // Close means within half a hundredth, since adding decimal fractions is not exact.
    expect(payments.reduce((sum, { payment_amount }) => sum + payment_amount, 0)).toBeCloseTo(sales_info.total)
    // Each line is computed from a shallow copy, so that the stored `line.total` stays as the
    // figure to compare with. A little rounding is allowed for.
    for (const line of sale_items)
      expect(Math.abs(computeUtils.computeItem({ ...line }).total - line.total)).toBeLessThan(0.02)
  }
})

// A missing part and an empty one differ only for some kinds: "sale_1;7" has two parts, so
// `customer` is undefined, while 39 semicolons make 40 empty parts and `customer` is ''. Numbers
// are 0 in both cases. For purchase lines, 27 semicolons put "[]" in the 28th and last field, and
// "more" is ignored.
it.each<[string, Partial<typeof SALE_HEADER>, string, object]>([
  [
    'a text that ends early',
    SALE_HEADER,
    'sale_1;7',
    { num: 7, sale_time: 0, customer: undefined, total: 0, taxes: {}, wcInfo: undefined, discount: 0 }
  ],
  [
    'empty fields',
    SALE_HEADER,
    ';'.repeat(39),
    { num: 0, customer: '', customer_id: 0, taxes: {}, wcInfo: undefined, discount: 0, t_no: '' }
  ],
  ['more parts than fields', PURCHASE_LINE, `${';'.repeat(27)}[];more`, { hasVariants: false, uniqueDetails: [] }],
  [
    'texts that look like something else',
    SALE_HEADER,
    flat(SALE_HEADER, { bHomeDelivery: 'false', order_no: '7' }),
    { bHomeDelivery: 'false', order_no: '7' }
  ],
  [
    'yes and no',
    SALE_LINE,
    flat(SALE_LINE, { bSPTaxInclusive: 'YES' as never, bPPTaxInclusive: 1 as never, unitId: '3' }),
    { bSPTaxInclusive: true, bPPTaxInclusive: false, unitId: '3' }
  ],
  ['a discount in numbers', PURCHASE_HEADER, flat(PURCHASE_HEADER, { discount: 12.5 }), { discount: 12.5 }],
  [
    'a discount with its method',
    PURCHASE_HEADER,
    flat(PURCHASE_HEADER, { discount: { method: 'onTotal', percent: 5 } }),
    { discount: { method: 'onTotal', percent: 5 } }
  ],
  [
    'a discount without method',
    PURCHASE_HEADER,
    flat(PURCHASE_HEADER, { discount: { percent: 5 } }),
    { discount: { percent: 5 } }
  ],
  ['an empty discount', PURCHASE_HEADER, flat(PURCHASE_HEADER, { discount: {} }), { discount: 0 }]
])('reads %s', (_what, order, text, fields) => {
  expect(readFields(order as never, text)).toMatchObject(fields)
})

const { cash, partlyPaid, rejected } = SALES
/**
 * Builds a view row as `fromValue` unpacks it. The id is JSON inside JSON, so it is encoded twice,
 * whereas `payments` goes in as given: a text for a sale, the list itself for a later payment.
 */
const rowOf = (
  id: object,
  header: string,
  lines: string,
  payments: unknown,
  isReturned: unknown = 0,
  isRejected: unknown = 0
) => ({ id: 'x', value: JSON.stringify([JSON.stringify(id), header, lines, payments, isReturned, isRejected]) })
/**
 * The marks are by position, first returned and then rejected, so a rejected sale needs `0, 1`.
 */
const saleRow = ({ sale_id, sales_info, sale_items, payments }: typeof cash, ...marks: unknown[]) =>
  rowOf({ sale_id }, sales_info, JSON.stringify(sale_items), payments, ...marks)

// The document's `mods` of [1] and the row's mark 1 must both become `bReturned: true`. Reports
// may read from either source, so `mods` is the only difference allowed.
it('makes the same record of a row with its document and without', () => {
  const [fromDocument] = parseTransDocs([{ id: partlyPaid._id, doc: structuredClone(partlyPaid) }], false, 'sale')
  const [fromValue] = parseTransDocs([saleRow(partlyPaid, 1)], false, 'sale')
  expect(fromDocument).toEqual({ ...fromValue, mods: [1] })
  expect(fromValue).toMatchObject({
    sale_id: 2,
    _id: 'sale_2',
    sale_items: [TEA],
    sales_info: { customer_id: 12, pending_amount: 116 },
    bReturned: true
  })
})

// The rows are built anew for each call because parsing changes the documents in them. Rejection
// is found in both places here: the sixth part of a row's value and `bRejected` of a document.
it('leaves rejected transactions to detailed reports', () => {
  const rows = () => [saleRow(rejected, 0, 1), { id: rejected._id, doc: structuredClone(rejected) }, saleRow(cash)]
  expect(parseTransDocs(rows(), false, 'sale').map(doc => doc._id)).toEqual(['sale_1'])
  expect(parseTransDocs(rows(), true, 'sale').map(doc => doc.bRejected)).toEqual([true, true, false])
})

// The two cases take different paths to the same result. Without detail the rejected document is
// not parsed at all; with detail it is, and the error from '[{' is caught and the row dropped.
it.each([false, true])('is not stopped by a damaged transaction that was rejected (detailed: %s)', isDetailRep => {
  const rows = [{ id: rejected._id, doc: { ...rejected, payments: '[{' } }, saleRow(cash)]
  expect(parseTransDocs(rows, isDetailRep, 'sale').map(doc => doc._id)).toEqual(['sale_1'])
})

// The kind asked for is 'sale' in both cases, so the name `id` instead of `sale_id` is what
// selects `info` and `items`.
it('knows returns by their id record, whatever view lists them', () => {
  const { id, info, items, payments } = SALE_RETURNS.ofPartlyPaid
  const [record] = parseTransDocs([rowOf({ id }, info, JSON.stringify(items), payments)], false, 'sale')
  expect(record).toMatchObject({ id: 1, items: [TEA], info: { parentId: 2 } })
})

it('reads returns that are stored as records already', () => {
  // The flat header is read first to get a full record, which then takes the place of the text. It
  // must come out unchanged rather than be split as a text again.
  const stored = storedSaleReturn(9, {})
  const info = { ...readFields(SALE_RETURN_HEADER, stored.info), time: MARCH_5 }
  const payments = [{ payment_type: 'Cash', payment_amount: 236 }]
  const doc = { ...stored, info, items: [TEA], payments }
  expect(transformSaleDoc(doc, 'sale')).toMatchObject({ _id: 'saleReturn_9', info, items: [TEA], payments })
})

// Such a row has a JSON header instead of a flat one, and `fromValue` returns it before
// `transformSaleDoc` could split it. The exact comparison also shows that `bCredit` does not stay
// in the record.
it('keeps of a payment that was made later what its row has', () => {
  const paid = { payment_type: 'Cash', payment_amount: 20, date: MARCH_5 }
  const [record] = parseTransDocs(
    [rowOf({ sale_id: 2, bCredit: true }, JSON.stringify({ time: MARCH_5 }), '[]', [paid])],
    false,
    'sale'
  )
  expect(record).toEqual({
    sale_id: 2,
    sales_info: { time: MARCH_5 },
    sale_items: [],
    payments: [paid],
    bReturned: false,
    bRejected: false
  })
})

// None of these sales is rejected, so no error is caught and one bad row fails the whole query. A
// sale that was silently dropped would make totals too low with nothing to show for it.
it.each([
  ['broken JSON', { ...cash, payments: '[{' }],
  ['no payments', { ...cash, payments: undefined }],
  ['no lines', { ...cash, sale_items: undefined }]
])('fails as a whole over %s, rather than leave a sale out', (_what, doc) => {
  expect(() => parseTransDocs([{ id: doc._id, doc: { ...doc } }], false, 'sale')).toThrow()
})
