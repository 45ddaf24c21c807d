import type { StoredDocument } from '../documents'
import { transactionViews } from '../sales/storedSale/transactionViews'

/** Functions stand here as text: databases keep and run them as such, on the devices too. */
interface DesignDocument extends StoredDocument {
  filters?: Record<string, string>
  views?: Record<string, { map: string }>
}

/** Lets through what screens keep in memory, which is all but the stored transactions. */
const uiData: DesignDocument = {
  _id: '_design/ui_data',
  filters: {
    ui_data: `function (doc) {
      return !/^(_design\\/|(checkoutOrder|sale|saleReturn|saleCredit|receiving|receivingReturn|receivingCredit)_)/.test(doc._id)
    }`
  }
}

/** The paid orders of tables. */
const checkoutOrders: DesignDocument = {
  _id: '_design/all_checkout_order',
  views: {
    checkout_order: {
      map: `function (doc) {
        if (doc._id.split('_')[0] === 'checkoutOrder') emit(doc.order.invoice_id, null)
      }`
    }
  }
}

export const designDocuments: DesignDocument[] = [uiData, checkoutOrders, ...transactionViews]
