/** @unused The open sales orders, and what an order takes along on its way to checkout. */
import type { Services } from '../../core/services'
import { openDocuments, type OpenDocuments, type OrderDocument } from './openDocuments'

export interface SalesOrder extends OrderDocument {
  /** The delivery date, in ms. */
  sales_info?: { dlvDate?: number; dlvDateObj?: number }
}

export interface SalesOrderDataSvc extends OpenDocuments<SalesOrder> {
  /** Those to be delivered after the one moment and before the other. */
  getFilteredSO(startDate: number, endDate: number): SalesOrder[]
  clearFilter(): SalesOrder[]
  setbIsSaleOrder(isOrder: boolean): void
  getbIsSaleOrder(): boolean
  setDeliveryInfo(info?: object): void
  getDeliveryInfo(): object | undefined
  setSOComing4CheckOut(isComing: boolean): void
  getSOComing4CheckOut(): boolean
  setSOData(order?: SalesOrder): void
  getSOData(): SalesOrder | undefined
}

export function salesOrderDataSvc(services: Services): SalesOrderDataSvc {
  const orders = openDocuments<SalesOrder>(services, 'so', ['completed', 'cancelled'], ({ sales_info }) => {
    if (sales_info?.dlvDate) sales_info.dlvDateObj = sales_info.dlvDate
  })
  let bSalesOrder = false
  let bCheckOut = false
  let deliveryInfo: object | undefined
  let soData: SalesOrder | undefined

  return {
    ...orders,
    getAllDocs: () => structuredClone(orders.getAllDocs()),
    getFilteredSO: (startDate, endDate) =>
      orders.getAllDocs().filter(({ sales_info: { dlvDate = NaN } = {} }) => dlvDate > startDate && dlvDate < endDate),
    clearFilter: () => [...orders.getAllDocs()],
    setbIsSaleOrder: isOrder => void (bSalesOrder = isOrder),
    getbIsSaleOrder: () => bSalesOrder,
    setDeliveryInfo: info => void (deliveryInfo = info),
    getDeliveryInfo: () => deliveryInfo,
    setSOComing4CheckOut: isComing => void (bCheckOut = isComing),
    getSOComing4CheckOut: () => bCheckOut,
    setSOData: order => void (soData = order),
    getSOData: () => soData
  }
}
