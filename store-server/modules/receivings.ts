import { z } from 'zod'
import { supplierName } from '../../src/people/fullName'
import * as field from '../fields'
import { addItem, addRequest } from '../purchases/openPurchase/addItem'
import {
  changeMode,
  deleteLine,
  editLine,
  editRequest,
  removeRequest,
  takeOff
} from '../purchases/openPurchase/changeLines'
import {
  billDiscountRequest,
  pay,
  purchasePayment,
  setBillDiscount,
  setSupplier
} from '../purchases/openPurchase/changePurchase'
import { newPurchase, PURCHASE_ON_CREDIT } from '../purchases/openPurchase/openPurchase'
import { checkMode, purchaseCall, purchaseInProgress } from '../purchases/purchaseCall'
import { completePurchase, completionRequest } from '../purchases/storedPurchase/completePurchase'
import {
  cancelPurchase,
  openStoredPurchase,
  storedPurchaseId,
  storedReceipt
} from '../purchases/storedPurchase/storedPurchase'
import { editData, headerChanges, saveHeader, type EditedKind } from '../reports/headerEdits'
import { NO_INPUT, refusedCall, restCall, type RestCalls } from '../restCalls'
import { cancelPayment } from '../sales/openSale/changeSale'
import { PURCHASE_HEADER } from '../sales/storedSale/transactionFields'

const flag = field.orElse(field.flag, false)

/** An order to a supplier is addressed by the supplier of the purchase in progress. */
const SUPPLIER_RIGHTS = ['purchases.purchase', 'placeorder.view'] as const

const PURCHASE: EditedKind = {
  what: 'purchase',
  type: 'receiving',
  header: 'receivings_info',
  order: PURCHASE_HEADER,
  person: 'supplier',
  personName: supplierName,
  creditPayment: PURCHASE_ON_CREDIT
}

export const receivings: RestCalls = {
  'receivings/getReceivingsRestApi': purchaseCall('get', NO_INPUT, () => {}, SUPPLIER_RIGHTS),

  'receivings/additem2ReceivingsRestApi': purchaseCall('put', addRequest, addItem),
  'receivings/editRecvItemRestApi': purchaseCall('put', editRequest, editLine),
  'receivings/removeItemfromReceivingsRestApi': purchaseCall('put', removeRequest, takeOff),
  /** `item` is the number of the line. */
  'receivings/DeleteItemFromCartRestApi': purchaseCall('post', z.object({ item: field.id }), (purchase, { item }) =>
    deleteLine(purchase, item)
  ),
  'receivings/changeModeRestApi': purchaseCall(
    'put',
    z.object({ mode: z.enum(['receive', 'return']) }),
    (purchase, { mode }, context) => {
      changeMode(purchase, mode)
      checkMode(context, purchase)
    }
  ),

  'receivings/setLocalTax': purchaseCall(
    'post',
    z.object({ params: z.object({ bLocalTax: field.flag }) }),
    (purchase, { params }) => void (purchase.bLocalTax = params.bLocalTax)
  ),
  'receivings/setGlobalDiscount': purchaseCall('post', billDiscountRequest, setBillDiscount),
  'receivings/addSupplier2RecRestApi': purchaseCall(
    'put',
    z.object({ supplier_id: field.optional(field.id) }),
    setSupplier,
    SUPPLIER_RIGHTS
  ),

  'receivings/add_paymentRestApi': purchaseCall('post', purchasePayment, pay),
  'receivings/delete_paymentRestApi': purchaseCall('get', z.object({ payment_id: field.text }), (purchase, request) =>
    cancelPayment(purchase, request.payment_id)
  ),
  'receivings/set_invoice_number_enabledRestApi': purchaseCall(
    'get',
    z.object({ sales_invoice_number_enabled: flag }),
    ({ details }, request) => void (request.sales_invoice_number_enabled || (details.invoice_number = ''))
  ),
  'receivings/setInvoiceNumber4RecevingsRestApi': purchaseCall(
    'get',
    z.object({ recevings_invoice_number: field.optionalText }),
    ({ details }, request) => void (details.invoice_number = request.recevings_invoice_number)
  ),
  'receivings/set_print_after_saleRestApi': purchaseCall(
    'get',
    z.object({ print_after_sale: flag }),
    ({ details }, request) => void (details.print_after_sale = request.print_after_sale)
  ),

  'receivings/completeReceiveRestApi': restCall({
    verb: 'put',
    right: 'purchases.purchase',
    input: completionRequest,
    answer(context, request) {
      const purchase = purchaseInProgress(context)
      checkMode(context, purchase)
      return completePurchase(context, purchase, request)
    }
  }),
  'receivings/cancelReceivingsRestApi': purchaseCall('post', NO_INPUT, (_purchase, _request, { session }) => {
    session.state.purchase = newPurchase()
  }),

  'receivings/initEditPurchase': {
    ...purchaseCall(
      'put',
      z.object({ receivingId: storedPurchaseId }),
      (purchase, { receivingId }, context) => openStoredPurchase(context, purchase, receivingId),
      'purchases.return'
    ),
    alsoRight: 'reports.view'
  },
  'receivings/printPurchase': restCall({
    verb: 'get',
    noRight: 'Every device has the stored purchases.',
    onlyReads: true,
    input: z.object({ purchaseId: storedPurchaseId }),
    answer: (context, { purchaseId }) => storedReceipt(context, purchaseId)
  }),
  'receivings/rejectPurchase': restCall({
    verb: 'put',
    right: 'purchases.return',
    alsoRight: 'reports.view',
    input: z.array(storedPurchaseId).min(1, 'Please choose a purchase.'),
    async answer(context, ids) {
      for (const id of new Set(ids)) await cancelPurchase(context, id, { bRejected: true })
      return 'The purchase was rejected.'
    }
  }),
  'receivings/getEditRestApi': restCall({
    verb: 'get',
    right: 'purchases.return',
    alsoRight: 'reports.view',
    onlyReads: true,
    input: z.object({ recv_id: storedPurchaseId }),
    answer: (context, { recv_id }) => editData(context, PURCHASE, recv_id)
  }),
  'receivings/saveRecvEditRestApi': restCall({
    verb: 'get',
    right: 'purchases.return',
    alsoRight: 'reports.view',
    input: headerChanges.extend({ recv_id: storedPurchaseId, supplier_id: field.optional(field.id) }),
    answer: (context, { recv_id, supplier_id, ...changes }) =>
      saveHeader(
        context,
        PURCHASE,
        recv_id,
        { ...changes, personId: supplier_id },
        { invoice_number: changes.invoice_number }
      )
  }),
  'receivings/deleteRecvRestApi': restCall({
    verb: 'get',
    right: 'purchases.return',
    alsoRight: 'reports.view',
    input: z.object({ receiving_id: storedPurchaseId }),
    async answer(context, { receiving_id }) {
      await cancelPurchase(context, receiving_id, { deleted: '1' })
      return { message: 'The purchase was deleted.' }
    }
  }),
  'receivings/deletePurchase': refusedCall('delete', "A stored purchase can't be deleted here. Reject it instead.")
}
