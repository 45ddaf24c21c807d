import type { Services } from '../core/services'

export interface MarketplacePayment {
  amount?: number
  /** "SUCCESS" means paid. */
  status?: string
}

/** A marketplace order that is being billed. */
export interface MarketplaceOrder {
  _id: string
  quorvPaymentInfo?: MarketplacePayment
  /** The sale that bills it is stored. */
  bSaleDone?: boolean
}

export interface DataSetGetSvc {
  /** What the marketplace screens leave for the sales screens; empty text at first. */
  purchaseOrderDataForSale: {
    data: MarketplaceOrder | ''
    get(): MarketplaceOrder | ''
    set(order: MarketplaceOrder | ''): void
  }
}

export function dataSetGetSvc(_services: Services): DataSetGetSvc {
  const purchaseOrderDataForSale: DataSetGetSvc['purchaseOrderDataForSale'] = {
    data: '',
    get: () => purchaseOrderDataForSale.data,
    set: order => void (purchaseOrderDataForSale.data = order)
  }
  return { purchaseOrderDataForSale }
}
