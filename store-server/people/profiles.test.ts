/*
 * Holds a handwritten table of who may change what against the calls that the server registers.
 * The changing calls are gathered from `restCalls`, the table is flattened into one case for each
 * key, and both lists of keys must be equal, so a new changing call that asks for a right fails
 * until it is listed. Each case then puts its call to `mayMake`, first with the restaurant's named
 * profiles and then with maps made of chosen rights. The last test checks `rightsBeyond` by
 * itself.
 */
import { expect, it } from 'vitest'
import type { PermissionMap } from '../documents'
import { restCalls } from '../modules'
import { mayMake } from '../restCalls'
import { profileNames, profilePermissions, rightsBeyond } from './permissions'

/**
 * This and `SERVES` become parts of keys in `WRITES`, which are split at the bar with its two
 * spaces, so both must keep that spelling.
 */
const SELLS = 'sales.makeSale | takeAway.makeSale'
const SERVES = 'tables.view | tables.takePayment | salesRestaurant.multiplePrintBill'

/**
 * Who may change what: the profiles of a new restaurant, which has those of a shop too, then the rights that a call asks
 * for. Of "a | b" one is enough, of "a & b" both are needed.
 */
const WRITES: Record<string, Record<string, string>> = {
  admin: {
    'applicationSettings.update': `
      applicationSettings/updateApplicationSettings
      hotel/createTarrif hotel/updateTarrif hotel/deleteTarrif hotel/createRoom hotel/updateRoom hotel/deleteRoom
      hotel/createExtra hotel/updateExtra hotel/deleteExtra hotel/createRooms hotel/updateSettings
    `,
    'backUpAndRestore.takeBackUp': 'backUpAndRestore/takeBackUp',
    'backUpAndRestore.reset': 'backUpAndRestore/restoreBackUp demoApp/resetTendrikDbs demoApp/runDataCreator',
    'employees.create': 'employees/post',
    'employees.update': 'employees/put',
    'employees.delete': 'employees/delete'
  },
  'admin, manager': {
    'crm.view': `
      crm/create crm/update crm/delete crm/crmTemplate crm/createSchedule crm/updateSchedule crm/wisher crm/visit
      crm/autoReporter crm/deleteDNDCustomer
      feedback/addFeedback feedback/deleteFeedBackForm feedback/getRepliesForForm
      loyalty/save
    `,
    'customers.delete': 'customers/delete',
    'items.delete': 'items/delete',
    'itemManagement.view': `
      globalConfigs/createCategory globalConfigs/createTax globalConfigs/createCharge globalConfigs/createProfile
      globalConfigs/createPriceProfile
      globalConfigs/updateCategory globalConfigs/deleteCategory globalConfigs/updateSubCategory
      globalConfigs/deleteSubCategory globalConfigs/updateTax globalConfigs/deleteTax globalConfigs/updateUnit
      globalConfigs/deleteUnit globalConfigs/updateDiscount globalConfigs/deleteDiscount globalConfigs/updateCharge
      globalConfigs/deleteCharge globalConfigs/updateSlab globalConfigs/deleteSlab globalConfigs/updateProfile
      globalConfigs/deleteProfile globalConfigs/updatePriceProfile globalConfigs/deletePriceProfile
      globalConfigs/updateVariant globalConfigs/deleteVariant
    `,
    'reports.view': `
      expenses/saveExpense expenses/saveExpenseCategory
      reports/getGSTR1Report reports/getGSTR2Report reports/generateReport reports/deleteReport
      reports/deleteAllReports
      tally/convertQuorvaneToTally
    `,
    'reports.view & sales.makeReturn': `
      sales/initSalesEdit sales/rejectSale sales/saveEditSalesRestApi sales/deleteSaleRestApi
    `,
    'reports.view & purchases.return': `
      receivings/initEditPurchase receivings/rejectPurchase receivings/saveRecvEditRestApi receivings/deleteRecvRestApi
    `
  },
  'admin, cashier, manager': {
    'customers.update': 'customers/update',
    'payments.view': 'sales/makeCustomerCreditPayment receivings/makeCreditPaymentForSupplierApi',
    'sales.makeReturn | takeAway.makeReturn': 'sales/completeReturn',
    [SELLS]: `
      sales/saveDeliveryRetailRestApi sales/saveHDOrderRestApi sales/loadHDOrderRestApi
      sales/completeDeliverySaleApiRestApi sales/completeHDOrder sales/completeSaleRestApi
      sales/changeModeRestApi sales/unsuspendSaleRestApi sales/deleteSuspendedSale
    `,
    [`${SELLS} | tables.takePayment`]: `
      sales/add_paymentRestApi sales/delete_paymentRestApi sales/quickSaleRestApi sales/setGlobalDiscount
      sales/setLocalTax sales/setPrintAfterSaleRestApi
    `,
    'tables.takePayment': 'sales/completeTakeOrderRestApi'
  },
  'admin, manager, purchase': {
    'items.create': 'items/create items/importItems2 items/doExcelImportRestApi',
    'items.create | itemManagement.view': `
      globalConfigs/createSubCategory globalConfigs/createUnit globalConfigs/createDiscount globalConfigs/createSlab
      globalConfigs/createVariant
    `,
    'items.update': `
      items/update items/saveInventoryRestApi items/updateBatch items/updateItemImages
      receipe/saveBOM receipe/stockEntry receipe/updateProductionPlan receipe/approveProductionPlan
      receipe/deleteProductionPlan
    `,
    'purchases.purchase': `
      receivings/additem2ReceivingsRestApi receivings/editRecvItemRestApi receivings/removeItemfromReceivingsRestApi
      receivings/DeleteItemFromCartRestApi receivings/changeModeRestApi receivings/setLocalTax
      receivings/setGlobalDiscount receivings/add_paymentRestApi receivings/delete_paymentRestApi
      receivings/set_invoice_number_enabledRestApi receivings/setInvoiceNumber4RecevingsRestApi
      receivings/set_print_after_saleRestApi receivings/completeReceiveRestApi receivings/cancelReceivingsRestApi
    `,
    'purchases.purchase | placeorder.view': 'receivings/addSupplier2RecRestApi',
    'purchases.return': 'receivings/completeReturn',
    'suppliers.create': 'suppliers/create',
    'suppliers.update': 'suppliers/update',
    'suppliers.delete': 'suppliers/delete'
  },
  'admin, cashier, manager, waiter': {
    'customers.create': 'customers/create customers/importCustomerRestApi',
    'customers.create | customers.update': 'customers/customerOtp',
    'tableReservations.view': `
      hotel/createReservation hotel/updateReservation hotel/getAllReservations
      tableReservations/makeNewReservationApi tableReservations/deleteReservationApi
    `,
    [`${SELLS} | ${SERVES}`]: `
      sales/addEmployee2SaleRestApi sales/additemRestApi sales/editItemRestApi sales/updateUnit sales/removeitemRestApi
      sales/DeleteItemFromCartRestApi sales/addCustomer2SaleRestApi sales/cancel_saleRestApi sales/suspendSaleRestApi
      sales/addCustomer2OrdersRestApi
    `,
    [SERVES]: `
      sales/saveTableOrderRestApi sales/getItemsForTableOrderRestApi sales/loadKotToCartRestApi
      sales/deleteKotForOrderRestApi sales/deleteCustomer4OrderRestApi sales/deleteOrdersOfTableRestApi
      sales/loadAllOrderItemBeforeCheckOutRestApi sales/putBackOnBill sales/getOrderBill sales/splitBillRestApi
      tables/createTableRestApi tables/deleteTableApiRestApi tables/deletePresentOrderApiRestApi
    `
  },
  'admin, cashier, manager, purchase': { 'items.view': 'items/export' }
}

/** Some changes are sent as GETs. */
const WRITING_GET = /\/(delete|save|set|split|complete|generate|getOrderBill)/

/**
 * Calls without a `right` are left out, and so are GETs whose key does not match `WRITING_GET`. A
 * key that ends in a slash gets the verb behind it, which keeps the calls of one path apart:
 * `employees/` with the verb `put` becomes `employees/put`. Under any other key a second changing
 * call would replace the first, as a Map keeps the last entry.
 */
const writes = new Map(
  [...restCalls].flatMap(([key, calls]) =>
    calls
      .filter(({ verb, right }) => right && (verb !== 'get' || WRITING_GET.test(key)))
      .map(call => [key.endsWith('/') ? `${key}${call.verb}` : key, call] as const)
  )
)
/**
 * The lists of keys run over several lines and begin and end with white space. Without `trim` the
 * split would give empty keys at both ends.
 */
const listed = Object.entries(WRITES).flatMap(([who, byRights]) =>
  Object.entries(byRights).flatMap(([rights, keys]) =>
    keys
      .trim()
      .split(/\s+/)
      .map(key => ({ key, who, rights }))
  )
)

/** A map with the rights that `isGiven` names, and no others. */
function permissionsWith(isGiven: (right: string) => boolean): PermissionMap {
  // The administrator's map serves only as a list of all modules and rights, since each `allowed`
  // is overwritten. Flags such as `viewOnMenu` are no objects and stay as they are, which
  // `hasRight` ignores. `profilePermissions` builds new entries at each call, so changing them
  // here touches no other map.
  const permissions = profilePermissions('restaurant', 'adminProfile')
  for (const [module, entries] of Object.entries(permissions))
    for (const [name, entry] of Object.entries(entries))
      if (typeof entry === 'object') entry.allowed = isGiven(`${module}.${name}`)
  return permissions
}

it('lists every call that changes something', () => {
  // Sorted lists are compared and not sets, so a key that is listed twice fails too.
  expect(listed.map(({ key }) => key).toSorted()).toEqual([...writes.keys()].toSorted())
})

it.each(listed)('$key is for $who, and asks for $rights', ({ key, who, rights }) => {
  const may = (permissions: PermissionMap) => mayMake(writes.get(key)!, permissions)
  const profiles = profileNames('restaurant').filter(name => may(profilePermissions('restaurant', name)))
  // `who` has to follow the order of `profileNames`: admin, cashier, manager, purchase, and waiter
  // last, because the restaurant adds that one behind the shop's profiles.
  expect(profiles.map(name => name.replace('Profile', '')).join(', ')).toBe(who)

  // `reports.view & sales.makeReturn` gives two choices of one right each, while `items.create |
  // itemManagement.view` gives one choice of two rights.
  const needed = rights.split(' & ').map(choice => choice.split(' | '))
  for (const choice of needed) {
    const others = needed.filter(other => other !== choice).flat()
    // Each right of a choice must be enough by itself once the other choices are met:
    // `sales.makeReturn` is tried along with `reports.view`, and nothing else is granted.
    for (const right of choice) expect(may(permissionsWith(one => [right, ...others].includes(one))), right).toBe(true)
    // The reverse: with every right there is except those of this choice, the call must be
    // refused. This finds a call that some unlisted right opens as well.
    expect(may(permissionsWith(one => !choice.includes(one))), `all but ${choice.join(' and ')}`).toBe(false)
  }
})

it('a right that either the giver or the stored employee has can be kept', () => {
  const [cashier, buyer, manager] = ['cashierProfile', 'purchaseProfile', 'managerProfile'].map(name =>
    profilePermissions('retail', name)
  )
  expect(rightsBeyond(buyer, cashier)).toContain('purchases.purchase')
  // The manager has all that the buyer has, so nothing is left over, and the place in which he is
  // passed makes no difference. The cashier alone lacks `purchases`.
  expect(rightsBeyond(buyer, cashier, manager)).toEqual([])
  expect(rightsBeyond(buyer, manager, cashier)).toEqual([])
})
