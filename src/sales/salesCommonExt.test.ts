import { expect, it, vi } from 'vitest'
import { noteFault } from '../../test/harness/faults'
import { fakeMarketplace } from '../../test/harness/fakeMarketplace'
import { serverForTests } from '../../test/harness/openScreen'
import { openTill } from '../../test/harness/openTill'

const shop = serverForTests({ plain: noteFault })

async function selling() {
  const [till, market] = await Promise.all([openTill({ shop }), fakeMarketplace()])
  till.services.appState.mergedConfigurationsData!.customerApp = market.settings
  market.answer('initPaymentSeller', { data: 'pay_1' })
  await till.scan(0)
  return { ...till, market }
}

it('asks the customer once, reads what was paid, and withdraws for another type, which stays picked', async () => {
  const { answer, market, sale, screen } = await selling()
  screen.tmpInvoiceCustomerDetails.quorvId = '123456'
  const ids = await Promise.all([screen.requestQuorvanePayment(), screen.requestQuorvanePayment()])
  await screen.requestQuorvanePayment()
  expect(ids).toEqual(['pay_1', undefined])
  expect(market.calls).toMatchObject([{ param: { quorvNumber: '123456', amount: sale().total } }])

  await screen.getPaidAmountForQuorvaneApp()
  expect(await answer('Okay')).toContain('No Payment has been made yet.')
  market.answer('getPaymentInfo', { data: { amount: 250, status: 'SUCCESS' } })
  await screen.getPaidAmountForQuorvaneApp()
  expect([await answer('Okay'), sale().amount_tendered]).toEqual([expect.stringContaining('250 has been Paid'), 250])

  screen.choosePaymentType('Debit Card')
  expect(await answer('Okay')).toContain('Payment Cancelled Succesfully')
  expect(screen).toMatchObject({ payment_type: 'Debit Card', quorvPaymentId: '' })
})

it('without a number it refuses, or waits for the scan; checkout sends that, the quotation and the order', async () => {
  const { answer, market, screen, services } = await selling()
  await screen.requestQuorvanePayment()
  expect(await answer('Okay')).toContain('Please Enter Quorv Number to Request Money')
  await screen.payOnce({ payment_type: 'Cash', amount_tendered: 1 })
  await screen.requestQuorvanePayment(true)
  expect(market.calls).toEqual([])

  const order = { _id: 'po_1', quorvPaymentInfo: { status: 'SUCCESS', amount: 250 } }
  services.dataSetGetSvc.purchaseOrderDataForSale.set(order)
  services.salesQuotationDataSvc.setSQData({ _id: 'sq_7', _rev: '1' })
  vi.spyOn(services.navHandler, 'getCheckPoint').mockReturnValue('app.quorvaneOrderDetails')
  const sent = vi.spyOn(services.salesServerApis, 'completeSaleApi')
  await screen.payOnce({ payment_type: 'Cash', amount_tendered: 9999 })
  await screen.completeSale()
  expect(sent.mock.lastCall).toMatchObject([
    {
      bRequestQuorvPay: true,
      sq_id: 'sq_7',
      purchaseOrderDoc: { _id: 'po_1' },
      paymentType: 'Quorvane App',
      amount_tendered: 250
    }
  ])
  expect([order, services.salesQuotationDataSvc.getSQData()]).toMatchObject([{ bSaleDone: true }, undefined])
})

it('the sub-category view counts and lists the items outside of sub-categories', async () => {
  const { screen, services } = await selling()
  const { appState, categoryRegistry, itemDataSvc } = services
  appState.clientType = 'DeskTopApp'
  appState.mergedConfigurationsData!.itemSettings!.showSubCategoryWiseItems = true
  for (const [id, category] of Object.entries(categoryRegistry.allCategories.categoryList)) {
    screen.showSubCategoryOfCategory(id, category)
    const outside = itemDataSvc.fullItemsCollection.filter(
      item => item.categoryId === Number(id) && !item.subCategoriesKey
    )
    expect(screen).toMatchObject({ numberOfItemsInCategory: outside.length, selected_catName: category.name })
    expect(screen.itemsList.every(({ subCategoriesKey }) => !subCategoriesKey)).toBe(true)
  }
})
