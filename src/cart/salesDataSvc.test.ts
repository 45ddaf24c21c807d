import { expect, it } from 'vitest'
import { createTestServices } from '../../test/harness/testServices'
import { emptySaleState } from './serverSale'

it('brings nothing of one shop into the sale of the next', () => {
  const { appEvents, appState, salesDataSvc } = createTestServices()
  const sale = salesDataSvc.getAllSaleData()
  Object.assign(sale, { noOfItemsInCart: 2, salesData: { ...sale.salesData, total: 64 } })
  salesDataSvc.custTempInfoObj.getCusTempinfo().invoiceCustomerName = 'Anna'
  Object.assign(appState, { sale_id: 7, editSales: true })

  appEvents.emit('offSitePouchSvcInitDone', { appName: 'retail', serverSerilaNumber: 'shop-2', serverIp: '10.0.0.2' })
  expect(sale).toEqual(emptySaleState())
  expect(salesDataSvc.custTempInfoObj.getCusTempinfo().invoiceCustomerName).toBe('')
  expect(appState).toMatchObject({ sale_id: null, editSales: false })
})
