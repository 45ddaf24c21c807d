import { z } from 'zod'
import * as field from '../fields'
import { refuseUnitsInStock } from '../items/catalogueIndex'
import type { Right } from '../people/permissions'
import { Refusal } from '../refusal'
import { restCall, type CallContext, type RestCall, type RestCalls } from '../restCalls'
import { uniqueDetails } from '../sales/openSale/uniqueUnits'
import { RETURNING_RIGHTS } from '../sales/saleCall'
import { employeeName } from '../sales/storedSale/saleDocument'
import { completeReturn } from '../settlements/completeReturn'
import { payCredit, type CreditPayment } from '../settlements/payCredit'
import { PURCHASES, SALES, type BillSide } from '../settlements/storedBill'

/** Devices read an empty field of a stored line as an empty record, and send it back so. */
const storedList = <Entry extends z.ZodType>(entry: Entry) =>
  z.preprocess(value => (field.isRecord(value) ? Object.values(value) : value), z.array(entry)).optional()

const returnRequest = z.object({
  parentId: field.id,
  items: z
    .array(
      z.object({
        line: field.id,
        quantity: field.signedQuantity,
        unitId: field.id,
        unit: field.optionalText,
        serialnumber: field.optionalText,
        imeiNumbers: storedList(field.optionalText),
        uniqueDetails: storedList(uniqueDetails)
      })
    )
    .min(1, 'The return has no goods.'),
  comment: field.filledText('A return needs a comment.'),
  total: field.money,
  payments: z.array(
    z.object({ payment_type: field.filledText(), payment_amount: field.money, ref_no: field.optional(field.text) })
  )
})

const returnCall = (side: BillSide, right: readonly Right[]): RestCall =>
  restCall({
    verb: 'post',
    right,
    input: returnRequest,
    async answer({ maindb, session, settings, shop }, request) {
      const id = await maindb.nextNumber(side.returnType)
      const booking = { id, time: Date.now(), employee: session.user, settings, appType: shop.appType }
      const lines = await completeReturn(maindb, side, request, booking)
      if (side === SALES)
        await refuseUnitsInStock(
          shop,
          lines.flatMap(({ units }) => units)
        )
      return { id }
    }
  })

const amountsByType = z.record(field.filledText(), field.signedMoney)

/** Of a failed call clients show only the status, so a refusal goes out as an answer with `error`. */
function refusingInAnswer(call: RestCall): RestCall {
  return {
    ...call,
    async answer(context, sent) {
      try {
        return await call.answer(context, sent)
      } catch (error) {
        // Refused before anything is booked.
        if (error instanceof Refusal) return { error: error.message }
        throw error
      }
    }
  }
}

async function pay(
  { maindb, session, settings }: CallContext,
  side: BillSide,
  payment: Omit<CreditPayment, 'settings' | 'time'>
) {
  await payCredit(maindb, side, { ...payment, settings, time: Date.now() })
  return { employee: employeeName(session.user) }
}

/** What happens to a stored sale or purchase afterwards: goods come back, credit is paid off. */
export const settlements: RestCalls = {
  'sales/completeReturn': returnCall(SALES, RETURNING_RIGHTS),
  'receivings/completeReturn': returnCall(PURCHASES, ['purchases.return']),

  'sales/makeCustomerCreditPayment': refusingInAnswer(
    restCall({
      verb: 'post',
      right: 'payments.view',
      input: z.object({
        customerId: field.id,
        payments: amountsByType,
        pendingTransactions: z.array(z.object({ sale_id: field.id }))
      }),
      answer: (context, { customerId, payments, pendingTransactions: bills }) =>
        pay(context, SALES, { personId: customerId, payments, billIds: bills.map(bill => bill.sale_id) })
    })
  ),

  'receivings/makeCreditPaymentForSupplierApi': refusingInAnswer(
    restCall({
      verb: 'post',
      right: 'payments.view',
      input: z.object({
        supplierId: field.id,
        payments: amountsByType,
        pendingTransactions: z.array(z.object({ receiving_id: field.id }))
      }),
      answer: (context, { supplierId, payments, pendingTransactions: bills }) =>
        pay(context, PURCHASES, { personId: supplierId, payments, billIds: bills.map(bill => bill.receiving_id) })
    })
  )
}
