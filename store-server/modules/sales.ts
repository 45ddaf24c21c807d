import { asText } from '../input'
import { refuse, Refusal } from '../refusal'
import type { CallContext, RestCall, RestCalls, Verb } from '../restCalls'
import { addItem, editItem } from '../sales/openSale/addItem'
import { changeMode, deleteLine, findLine, takeOne } from '../sales/openSale/cart'
import { cancelPayment, pay, setBillDiscount, setCustomer } from '../sales/openSale/changeSale'
import { customerOfSale } from '../sales/openSale/customerOfSale'
import { newSale, type OpenSale } from '../sales/openSale/openSale'
import { saleAnswer } from '../sales/openSale/saleAnswer'
import { inUnit } from '../sales/openSale/saleLine'
import { deleteSuspendedSale, listSuspendedSales, resumeSale, suspendSale } from '../sales/openSale/suspendedSales'
import type { CheckoutRequest } from '../sales/storedSale/checkoutDetails'
import { completeSale } from '../sales/storedSale/completeSale'
import { openStoredSale } from '../sales/storedSale/openStoredSale'

/** What a call does to the sale in progress. A text that it gives is shown as a warning. */
type Change<Request> = (
  sale: OpenSale,
  request: Request,
  context: CallContext
) => void | Promise<void> | Promise<string | undefined>

const right = 'sales.makeSale'

/** Answers with the whole sale after the change. */
function saleCall<Request extends object>(verb: Verb, change: Change<Request>): RestCall {
  return {
    verb,
    right,
    async answer(context, request) {
      const warning = await change(saleInProgress(context), request as Request, context)
      return { ...(await answerSale(context)), warning: warning ?? false }
    }
  }
}

/**
 * Of some calls clients show no more than the HTTP status when they fail. Their refusals go out as a
 * successful answer that is a text: that one the cashier gets to read.
 */
function withReadableRefusal(call: RestCall): RestCall {
  return {
    ...call,
    async answer(context, request) {
      try {
        return await call.answer(context, request)
      } catch (error) {
        throw error instanceof Refusal ? new Refusal(error.message, 200) : error
      }
    }
  }
}

export const sales: RestCalls = {
  'sales/getSalesRestApi': saleCall('get', () => {}),

  'sales/additemRestApi': withReadableRefusal(saleCall('post', addItem)),
  'sales/editItemRestApi': saleCall('post', editItem),
  'sales/updateUnit': saleCall('post', updateUnit),
  'sales/removeitemRestApi': withReadableRefusal(
    saleCall('post', (sale, request: { item?: unknown; stockKey?: unknown }) =>
      takeOne(sale, Number(request.item), asText(request.stockKey))
    )
  ),
  'sales/DeleteItemFromCartRestApi': saleCall('post', (sale, request: { item?: unknown }) =>
    deleteLine(sale, Number(request.item))
  ),

  'sales/setGlobalDiscount': saleCall('post', setBillDiscount),
  'sales/setLocalTax': saleCall(
    'post',
    (sale, request: { bLocalTax?: unknown }) => void (sale.bLocalTax = request.bLocalTax !== false)
  ),
  'sales/addCustomer2SaleRestApi': saleCall('post', setCustomer),
  'sales/addCustomer2OrdersRestApi': saleCall(
    'post',
    (sale, request: { customer_id?: unknown; table_no?: unknown }, context) =>
      request.table_no ? refuse('This shop has no tables.') : setCustomer(sale, request, context)
  ),
  'sales/changeModeRestApi': withReadableRefusal(saleCall('put', setMode)),

  'sales/add_paymentRestApi': withReadableRefusal(saleCall('post', pay)),
  'sales/delete_paymentRestApi': saleCall('get', cancelPayment),
  'sales/setPrintAfterSaleRestApi': saleCall('post', (sale, request: { sales_print_after_sale?: unknown }) => {
    sale.printAfterSale = request.sales_print_after_sale === true
  }),

  'sales/completeSaleRestApi': {
    verb: 'post',
    right,
    answer: (context, request: CheckoutRequest) => completeSale(context, saleInProgress(context), request)
  },
  'sales/quickSaleRestApi': {
    verb: 'post',
    right,
    async answer(context, request: CheckoutRequest & { payment_type?: unknown; amount_tendered?: unknown }) {
      await pay(saleInProgress(context), request, context)
      return completeSale(context, saleInProgress(context), request)
    }
  },

  'sales/cancel_saleRestApi': saleCall('post', (_sale, _request, { session }) => void (session.state.sale = newSale())),
  'sales/suspendSaleRestApi': saleCall('put', (_sale, _request, context) => suspendSale(context)),
  'sales/allSuspendedSalesRestApi': { verb: 'get', right, answer: listSuspendedSales },
  'sales/unsuspendSaleRestApi': withReadableRefusal(
    saleCall('post', (_sale, request: { suspended_sale_id?: unknown }, context) =>
      resumeSale(context, request.suspended_sale_id)
    )
  ),
  'sales/deleteSuspendedSale': saleCall('delete', (_sale, request: { suspended_sale_id?: unknown }, context) =>
    deleteSuspendedSale(context, request.suspended_sale_id)
  ),
  'sales/initSalesEdit': saleCall('put', (_sale, request: { saleId?: unknown }, context) =>
    openStoredSale(context, request.saleId)
  )
}

const saleInProgress = ({ session }: CallContext): OpenSale => (session.state.sale ??= newSale())

async function answerSale(context: CallContext) {
  const sale = saleInProgress(context)
  const customer = await customerOfSale(sale, context.maindb)
  return { ...saleAnswer(sale, context.settings, customer), employee_id: context.session.user.name }
}

async function updateUnit(
  sale: OpenSale,
  request: { line?: unknown; unitId?: unknown },
  { maindb, settings }: CallContext
): Promise<void> {
  const line = findLine(sale, Number(request.line))
  Object.assign(line, await inUnit(maindb, settings, line, Number(request.unitId)))
}

function setMode(sale: OpenSale, request: { mode?: unknown; stock_location?: unknown }): void {
  changeMode(sale, request.mode === 'return' ? 'return' : 'sale')
  sale.stock_location = asText(request.stock_location)
}
