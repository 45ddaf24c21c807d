import { expect, it } from 'vitest'
import { restCalls } from '../modules'
import { mayMake } from '../restCalls'
import { profileNames, profilePermissions, rightsBeyond } from './permissions'

/** Who may change what, by the profiles of a new restaurant: it has those of a shop too. */
const WRITES: Record<string, string> = {
  admin: `
    applicationSettings/updateApplicationSettings
    backUpAndRestore/takeBackUp backUpAndRestore/restoreBackUp
    demoApp/resetTendrikDbs demoApp/runDataCreator
    employees/post employees/put employees/delete
    hotel/createTarrif hotel/updateTarrif hotel/deleteTarrif hotel/createRoom hotel/updateRoom hotel/deleteRoom
    hotel/createExtra hotel/updateExtra hotel/deleteExtra hotel/createRooms hotel/updateSettings
  `,
  'admin, manager': `
    crm/create crm/update crm/delete crm/crmTemplate crm/createSchedule crm/updateSchedule crm/wisher crm/visit
    crm/autoReporter crm/deleteDNDCustomer
    customers/delete
    expenses/saveExpense expenses/saveExpenseCategory
    feedback/addFeedback feedback/deleteFeedBackForm feedback/getRepliesForForm
    globalConfigs/createCategory globalConfigs/createTax globalConfigs/createCharge globalConfigs/createProfile
    globalConfigs/createPriceProfile
    globalConfigs/updateCategory globalConfigs/deleteCategory globalConfigs/updateSubCategory
    globalConfigs/deleteSubCategory globalConfigs/updateTax globalConfigs/deleteTax globalConfigs/updateUnit
    globalConfigs/deleteUnit globalConfigs/updateDiscount globalConfigs/deleteDiscount globalConfigs/updateCharge
    globalConfigs/deleteCharge globalConfigs/updateSlab globalConfigs/deleteSlab globalConfigs/updateProfile
    globalConfigs/deleteProfile globalConfigs/updatePriceProfile globalConfigs/deletePriceProfile
    globalConfigs/updateVariant globalConfigs/deleteVariant
    items/delete
    loyalty/save
    reports/getGSTR1Report reports/getGSTR2Report reports/generateReport reports/deleteReport
    reports/deleteAllReports
    tally/convertQuorvaneToTally
    sales/initSalesEdit sales/rejectSale sales/saveEditSalesRestApi sales/deleteSaleRestApi
    receivings/initEditPurchase receivings/rejectPurchase receivings/saveRecvEditRestApi receivings/deleteRecvRestApi
  `,
  'admin, cashier, manager': `
    customers/update
    sales/saveDeliveryRetailRestApi sales/saveHDOrderRestApi sales/loadHDOrderRestApi
    sales/completeDeliverySaleApiRestApi sales/completeHDOrder sales/completeSaleRestApi sales/quickSaleRestApi
    sales/completeReturn sales/makeCustomerCreditPayment
    receivings/makeCreditPaymentForSupplierApi
    sales/add_paymentRestApi sales/delete_paymentRestApi sales/setGlobalDiscount sales/setLocalTax
    sales/changeModeRestApi sales/setPrintAfterSaleRestApi sales/unsuspendSaleRestApi
    sales/deleteSuspendedSale sales/completeTakeOrderRestApi
  `,
  'admin, manager, purchase': `
    globalConfigs/createSubCategory globalConfigs/createUnit globalConfigs/createDiscount globalConfigs/createSlab
    globalConfigs/createVariant
    items/create items/update items/saveInventoryRestApi items/updateBatch items/updateItemImages items/importItems2
    items/doExcelImportRestApi
    receipe/saveBOM receipe/stockEntry receipe/updateProductionPlan receipe/approveProductionPlan
    receipe/deleteProductionPlan
    receivings/additem2ReceivingsRestApi receivings/editRecvItemRestApi receivings/removeItemfromReceivingsRestApi
    receivings/DeleteItemFromCartRestApi receivings/changeModeRestApi receivings/setLocalTax
    receivings/setGlobalDiscount receivings/addSupplier2RecRestApi receivings/add_paymentRestApi
    receivings/delete_paymentRestApi receivings/set_invoice_number_enabledRestApi
    receivings/setInvoiceNumber4RecevingsRestApi receivings/set_print_after_saleRestApi
    receivings/completeReceiveRestApi receivings/cancelReceivingsRestApi receivings/completeReturn
    suppliers/create suppliers/update suppliers/delete
  `,
  'admin, cashier, manager, waiter': `
    customers/create customers/importCustomerRestApi customers/customerOtp
    hotel/createReservation hotel/updateReservation hotel/getAllReservations
    sales/addEmployee2SaleRestApi sales/additemRestApi sales/editItemRestApi sales/updateUnit sales/removeitemRestApi
    sales/DeleteItemFromCartRestApi sales/addCustomer2SaleRestApi
    
    sales/cancel_saleRestApi sales/suspendSaleRestApi 
    sales/saveTableOrderRestApi sales/getItemsForTableOrderRestApi
    sales/loadKotToCartRestApi sales/deleteKotForOrderRestApi sales/addCustomer2OrdersRestApi
    sales/deleteCustomer4OrderRestApi sales/deleteOrdersOfTableRestApi sales/loadAllOrderItemBeforeCheckOutRestApi
    sales/splitBillRestApi
    tableReservations/makeNewReservationApi tableReservations/deleteReservationApi
    tables/createTableRestApi tables/deleteTableApiRestApi tables/deletePresentOrderApiRestApi
  `,
  'admin, cashier, manager, purchase': `
    items/export
  `
}

/** Some changes are sent as GETs. */
const WRITING_GET = /\/(delete|save|set|split|complete|generate)/

it('each profile may make its own changes, and no others', () => {
  const profiles = profileNames('restaurant').map(name => ({ name, rights: profilePermissions('restaurant', name) }))
  const writes = [...restCalls].flatMap(([key, calls]) =>
    calls.filter(({ verb, right }) => right && (verb !== 'get' || WRITING_GET.test(key))).map(call => ({ key, call }))
  )
  const found: Record<string, string[]> = {}
  for (const { key, call } of writes) {
    const allowed = profiles.filter(({ rights }) => mayMake(call, rights))
    const who = allowed.map(({ name }) => name.replace('Profile', '')).join(', ')
    ;(found[who] ??= []).push(key.endsWith('/') ? `${key}${call.verb}` : key)
  }

  const listed = Object.entries(WRITES).map(([who, keys]) => [who, keys.trim().split(/\s+/).toSorted()])
  for (const keys of Object.values(found)) keys.sort()
  expect(found).toEqual(Object.fromEntries(listed))
})

it('a right that either the giver or the stored employee has can be kept', () => {
  const [cashier, buyer, manager] = ['cashierProfile', 'purchaseProfile', 'managerProfile'].map(name =>
    profilePermissions('retail', name)
  )
  expect(rightsBeyond(buyer, cashier)).toContain('purchases.purchase')
  expect(rightsBeyond(buyer, cashier, manager)).toEqual([])
  expect(rightsBeyond(buyer, manager, cashier)).toEqual([])
})
