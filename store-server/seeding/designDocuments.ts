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
      return !/^(_design\\/|(sale|saleReturn|saleCredit|receiving|receivingReturn|receivingCredit)_)/.test(doc._id)
    }`
  }
}

/** Stored sales and purchases by their time in ms. Their header is one text; the time is its fifth or second field. */
const transactions: DesignDocument = {
  _id: '_design/transactions',
  views: {
    allTransactions: {
      map: `function (doc) {
        var type = doc._id.split('_')[0]
        var place = { sale: 4, saleReturn: 4, receiving: 1, receivingReturn: 1 }[type]
        if (place === undefined) return
        var header = doc.sales_info || doc.receivings_info || doc.info
        var time = typeof header === 'string' ? header.split(';')[place] : header && header.time
        if (Number(time)) emit(Number(time), null)
      }`
    }
  }
}

export const designDocuments: DesignDocument[] = [uiData, transactions, ...transactionViews]
