/** What the store server is sent for a return. */
import { amountOf, type PaymentRow } from '../../credit/paymentRows'
import type { FoundPurchase, FoundSale } from '../../return-lookup/foundRecords'
import type { ReturnLine, ReturnState } from '../../return-lookup/returnDataClass'
import { CREDIT_PAYMENTS } from '../../transactions/documents/creditPayments'
import { isSale, personIdOf } from '../returnSides'

export type ReturnRequest = ReturnType<typeof getSalesReturnDoc>

export function getSalesReturnDoc({ paymentData, returnData }: ReturnState, comment: string) {
  const [found] = returnData.resp
  const { total, subTotal, taxes, cost, profit, totalItems } = returnData.newCart!
  const { state_name, round_off_method } = isSale(found) ? found.sales_info : found.receivings_info
  const payments: PaymentRow[] = paymentData.paymentsViewTemp ?? []
  return {
    payments,
    items: returnData.returnArray.map(sentLine),
    employee_id: '',
    comment,
    total,
    subtotal: subTotal,
    taxes,
    cost,
    profit,
    quantity: totalItems,
    state_name,
    creditAmt: amountOf(payments.filter(({ payment_type }) => CREDIT_PAYMENTS.includes(payment_type))),
    round_off_method,
    ...(isSale(found) ? ofSale(found) : ofPurchase(found))
  }
}

/** The person is the bill's, also one who was deleted since: the debt is still theirs. */
function ofSale({ sale_id, sales_info: { customer_id, globalDiscountInfo, t_no } }: FoundSale) {
  return { parentId: sale_id, customer_id: customer_id || '', globalDiscountInfo, t_no: t_no || undefined }
}

function ofPurchase(purchase: FoundPurchase) {
  const { receiving_id, discount, interState } = purchase.receivings_info
  return { parentId: receiving_id, supplier_id: personIdOf(purchase) || undefined, discount, interState }
}

function sentLine(returned: ReturnLine) {
  const { inStock: _stock, keptUnits: _kept, quantity_purchased, sellingPrice, stuckUnits: _stuck, ...line } = returned
  return { ...line, quantity: quantity_purchased, price: sellingPrice, discount: line.discount_percent || 0 }
}
