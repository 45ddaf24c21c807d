/** Who sells, who buys, and which sale it is. A line without a value is left out. */
import { text, type LabelledValue, type Receipt } from './receipt'
import type { ReceiptSale } from './receiptSale'

/**
 * `isShown` may be any value; only its truthiness counts.
 */
type Line = [isShown: unknown, label: string, value: string | number | undefined]

/**
 * The filter sees the raw value, before it becomes text, so an empty text and the number 0 both
 * drop their line, while the text "0" stays.
 */
function shownLines(lines: Line[]): LabelledValue[] {
  return lines
    .filter(([isShown, , value]) => isShown && value)
    .map(([, label, value]) => ({ label, value: text(value) }))
}

/** A GSTIN begins with the code of the state and goes on with the owner's tax number (PAN). */
const stateCode = (gstin?: string) => gstin?.slice(0, 2)
/**
 * Characters 3 to 12: "27ABCDE1234F1Z5" gives "ABCDE1234F", and its state code is "27".
 */
const taxNumber = (gstin?: string) => gstin?.slice(2, 12)

/**
 * Without owner data every value is undefined, so the list is empty instead of the access failing.
 */
export function companyLines({ invoice, settings: { ownersInfo = {} } }: Receipt): LabelledValue[] {
  return shownLines([
    [invoice.showCompanyAddress, 'Address:', ownersInfo.address],
    [invoice.showCompanyPhone, 'Phone:', ownersInfo.phone],
    [invoice.showCompanyEmail, 'Email:', ownersInfo.email],
    [invoice.showCompanyGSTIN, 'GSTIN:', ownersInfo.gstin],
    [invoice.showCompanyStateCode, 'State Code:', stateCode(ownersInfo.gstin)]
  ])
}

/**
 * The state code has a switch of its own and can print while the GSTIN it is cut from stays
 * hidden.
 */
export function buyerLines({ invoice, sale }: Receipt): LabelledValue[] {
  return shownLines([
    [invoice.showCustomerAddress, 'Address:', sale.customer_address],
    [invoice.showCustomerPhone, 'Phone:', sale.phone_number],
    [invoice.showCustomerEmail, 'Email:', sale.customer_email],
    [invoice.showCustomerGSTIN, 'GSTIN:', sale.customerGSTIN],
    [invoice.showCustomerStateCode, 'State Code:', stateCode(sale.customerGSTIN)]
  ])
}

/**
 * One switch governs both lines, but each still needs its own value.
 */
export function shippingLines({ invoice, sale: { shippingDetails } }: Receipt): LabelledValue[] {
  return shownLines([
    [invoice.showShippingInfo, 'Shipping Address:', shippingDetails?.address],
    [invoice.showShippingInfo, 'Pin Code:', shippingDetails?.pin]
  ])
}

/** An invoice into another state has to name it, whatever the settings show. */
const otherState = ({ bLocalTax, state_name }: ReceiptSale) => (bLocalTax === false ? state_name : undefined)

/**
 * With `bLocalTax` false and a `state_name`, that state prints even if the switch is off. In other
 * cases the switch decides and the buyer's address is the value. A missing `bLocalTax` counts as
 * local, because only false is tested for.
 */
export const supplyLines = ({ invoice, sale }: Receipt) =>
  shownLines([
    [invoice.showPlaceOfSupply || otherState(sale), 'Place of Supply:', otherState(sale) || sale.customer_address]
  ])

/**
 * The line depends on `sale_id`, even though `num` is printed in preference to it: a sale with
 * only a `num` gets no number line.
 */
const invoiceNumberLine = ({ invoice, sale }: Receipt, label: string): Line => [
  invoice.showInvoiceNumber && sale.sale_id,
  `${invoice.invoiceNoLabel ?? ''} ${label}`,
  sale.num || sale.sale_id
]

/**
 * The date is the first eleven characters of `transaction_time`, so it relies on a text that
 * begins with the date. The place of supply is added last, by its own rule.
 */
export function invoiceLines(receipt: Receipt): LabelledValue[] {
  const { invoice, sale } = receipt
  const lines = shownLines([
    invoiceNumberLine(receipt, 'No.:'),
    [invoice.showInvoiceTime, 'Invoice Time:', sale.transaction_time],
    [invoice.showInvoiceDate, 'Invoice Date:', sale.transaction_time?.slice(0, 11)],
    [invoice.showTableNo, 'Table No.:', sale.tableNo],
    [invoice.showOrderNo, 'Order No.:', sale.order_no],
    [invoice.showEmployee, 'Employee:', sale.employee]
  ])
  return [...lines, ...supplyLines(receipt)]
}

/** The older head has everything in two blocks of two halves. */
export function oldHeadLines(
  receipt: Receipt
): Record<'companyLeft' | 'companyRight' | 'buyerLeft' | 'buyerRight', LabelledValue[]> {
  const { invoice, sale, settings } = receipt
  const { ownersInfo = {} } = settings
  // Differs from the newer lines in what its switches cover: the GSTIN switch also shows the PAN,
  // and the buyer's name switch also shows the company. The place of supply appears only for
  // another state, without falling back to the address.
  return {
    companyLeft: shownLines([
      [invoice.showCompanyAddress, 'Address: ', ownersInfo.address],
      [invoice.showCompanyGSTIN, 'GSTIN: ', ownersInfo.gstin],
      [invoice.showCompanyGSTIN, 'PAN: ', taxNumber(ownersInfo.gstin)]
    ]),
    companyRight: shownLines([
      [invoice.showCompanyPhone, 'Phone: ', ownersInfo.phone],
      [invoice.showCompanyEmail, 'Email: ', ownersInfo.email],
      invoiceNumberLine(receipt, 'No.: '),
      [invoice.showInvoiceTime, 'Invoice Date: ', sale.transaction_time]
    ]),
    buyerLeft: shownLines([
      [invoice.showCustomerName, 'Comapany: ', sale.customer_compnay_name],
      [invoice.showCustomerName, 'Name: ', sale.customer],
      [invoice.showCustomerPhone, 'Mobile: ', sale.phone_number],
      [invoice.showCustomerEmail, 'Email: ', sale.customer_email],
      [invoice.showCustomerGSTIN, 'GSTIN: ', sale.customerGSTIN]
    ]),
    buyerRight: shownLines([
      [invoice.showCustomerAddress, 'Address: ', sale.customer_address],
      [otherState(sale), 'Place of Supply: ', otherState(sale)]
    ])
  }
}
