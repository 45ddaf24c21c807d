/**
 * Every screen by its name. The address of a screen is "/app/" and the part of its name
 * behind "app." unless the row says otherwise. A screen whose controller no feature
 * registers leads to the fallback screen.
 */
import type { ModuleName, Right } from './permissions'

/** A right; a module that stands on the user's menu; no login at all; any login; the builds with the demo tools. */
export type Access = Right | ModuleName | 'everybody' | 'anyUser' | 'demoTools'

/**
 * One row of the table below. Neither template nor controller identifies a screen, as rows share
 * both: 'app.items' and 'app.itemLabels' are equal in all their fields, and 'app.sales' differs
 * from 'app.abstractSales' by name alone. Only the key tells them apart, so code that must know
 * which screen is open has to go by the name and not by the contents of its row.
 */
export interface ScreenState {
  /**
   * Folder and name of the template without an ending, such as 'Sales/cart'. Several screens may
   * show the same one: the single reports, from 'app.repgraph' to 'app.inventorysum', all name
   * 'Reports/result', and so do many of the remote view under another controller. A change to such
   * a template therefore reaches every screen that names it. The type is a plain string, so the
   * compiler does not notice a misspelled path.
   */
  template: string
  /**
   * The key by which the controller is looked up among the registered ones. It is a plain string
   * and the spellings follow no single pattern ('SalesCntrlr', 'employeeCntrl', 'supportCntlr',
   * 'paymentsHome'), so copy it exactly: a name that differs by one letter compiles, but counts as
   * not registered and leads to the fallback screen. One controller may serve several steps of the
   * same work, as 'TakeOrderCntrlr' does for six screens from taking the order to the check-out.
   */
  controller: string
  /** What the user must have to open the screen. Of a list, one entry is enough. */
  right: Access | Access[]
  /**
   * Needed only where the address can't be derived from the name. Without it 'app.cart' lies at
   * "/app/cart". 'app.takeAway' is the one row that sets it, because its address is spelled with a
   * capital T while its name is not. Whoever reads a row must expect it to be undefined.
   */
  url?: string
}

/**
 * Both entries are whole modules: 'sales' belongs to the shop, 'takeAway' to what a restaurant has
 * besides. Either is enough, so a user who has only 'takeAway' can open 'app.sales' and its cart,
 * payment and check-out too. The rows hold this very array and not a copy, so an entry added here
 * opens all of them at once, the sales history, the sales settings and home delivery included.
 */
const SELLING: Access[] = ['sales', 'takeAway']
/**
 * Narrower than the list above, as it names single rights: a user with the module 'sales' but
 * without 'sales.makeReturn' sells, yet does not get to 'app.salesreturns' by it. The cart of
 * returns also serves goods that go back to a supplier, so its row spreads this list and adds
 * 'purchases.return', which makes three entries of which one is enough. The spread builds a new
 * array and leaves this one as it is for the other row.
 */
const RETURNING: Access[] = ['sales.makeReturn', 'takeAway.makeReturn']
/**
 * Both modules exist only for a restaurant, and either opens every screen from the tables to the
 * check-out of a bill. The list shares no entry with the one for selling, so a user with 'sales'
 * alone does not get to 'app.restaurant', nor one with 'tables' alone to 'app.sales'. Reservations
 * are not covered: their row asks for a module of its own.
 */
const SERVING: Access[] = ['tables', 'salesRestaurant']

// One row a screen, however long.
// prettier-ignore
const table = {
  // Server choice, login and small screens
  'app.chooseapptype': { template: 'Login/ChooseAppType', controller: 'DemoLoginCntrlr', right: 'everybody' },
  'app.permitted_modules': { template: 'Common/permitted_modules', controller: 'DashboardCntrlr', right: 'anyUser' },
  'app.dbManagersAndTimeMachine': { template: 'demoAppTemplates/dbManagersAndTimeMachine',
    controller: 'dbManagersAndTimeMachine', right: 'demoTools' },
  'app.servers': { template: 'tendrikServer/chooseTendrikServer', controller: 'ServerSelectCntrlr', right: 'everybody' },
  'app.login': { template: 'Login/login', controller: 'LoginCntrlr', right: 'everybody' },
  'app.notes': { template: 'Notes/notes', controller: 'NotesCntrlr', right: 'anyUser' },
  'app.employees': { template: 'Employees/Employees', controller: 'employeeCntrl', right: 'employees' },
  'app.support': { template: 'support/support', controller: 'supportCntlr', right: 'everybody' },

  // Store configuration and master data
  'app.storeConfig': { template: 'Settings/StoreConfig', controller: 'StoreconfigCntrlr', right: 'applicationSettings' },
  'app.appSettingConfig': { template: 'AppSettingConfig/AppSettingConfig', controller: 'AppSettingConfigCntrlr', right: 'anyUser' },

  // Customers and items
  'app.customers': { template: 'Customers/Customers', controller: 'CustomersCntrlr', right: 'customers' },
  'app.items': { template: 'Items/Items', controller: 'ItemsCntrlr', right: 'items' },
  'app.itemLabels': { template: 'Items/Items', controller: 'ItemsCntrlr', right: 'items' },

  // Sales
  'app.sales': { template: 'Sales/Sales', controller: 'SalesCntrlr', right: SELLING },
  'app.abstractSales': { template: 'Sales/Sales', controller: 'SalesCntrlr', right: SELLING },
  'app.takeAway': { template: 'Sales/Sales', controller: 'SalesCntrlr', url: '/TakeAway', right: SELLING },
  'app.cart': { template: 'Sales/cart', controller: 'SalesCntrlr', right: SELLING },
  'app.payment': { template: 'Sales/Payments', controller: 'SalesCntrlr', right: SELLING },
  'app.checkOut': { template: 'Sales/CheckOut', controller: 'SalesCntrlr', right: SELLING },
  'app.managesales': { template: 'Sales/manageSales', controller: 'SalesHistoryCntrlr', right: SELLING },
  'app.salesSetting': { template: 'Sales/salesSetting', controller: 'SalesSettingCntrlr', right: SELLING },
  'app.calculator': { template: 'Sales/calculator', controller: 'calculatorCntrlr', right: 'anyUser' },

  // Restaurant
  'app.restaurant': { template: 'Restaurant/RestaurantMain', controller: 'RestaurantCntrlr', right: SERVING },
  'app.takeOrder': { template: 'Restaurant/TakeOrder', controller: 'TakeOrderCntrlr', right: SERVING },
  'app.restaurantCart': { template: 'Restaurant/Restaurantcart', controller: 'TakeOrderCntrlr', right: SERVING },
  'app.restkotcart': { template: 'Restaurant/restaurantKOTCart', controller: 'TakeOrderCntrlr', right: SERVING },
  'app.showkotdets': { template: 'Restaurant/showKOTs', controller: 'TakeOrderCntrlr', right: SERVING },
  'app.restaurantpayment': { template: 'Restaurant/PaymentRestaurant', controller: 'TakeOrderCntrlr', right: SERVING },
  'app.restaurantcheckOut': { template: 'Restaurant/checkoutRestaurant', controller: 'TakeOrderCntrlr', right: SERVING },
  'app.reservationsMain': { template: 'Reservations/reservationsMain', controller: 'ReservationCntrlr', right: ['tableReservations'] },

  // Purchasing and suppliers
  'app.receivings': { template: 'Receivings/Receivings', controller: 'ReceivingsCntrlr', right: 'purchases.purchase' },
  'app.cartReceive': { template: 'Receivings/CartReceive', controller: 'ReceivingsCntrlr', right: 'purchases.purchase' },
  'app.recpayment': { template: 'Receivings/PaymentsReceivings', controller: 'ReceivingsCntrlr', right: 'purchases.purchase' },
  'app.suppliers': { template: 'Suppliers/Suppliers', controller: 'SuppliersCntrlr', right: 'suppliers' },
  'app.orderItems': { template: 'Placeorder/orderItems', controller: 'OrderItemsCntrlr', right: 'placeorder' },
  'app.ItemstoBordered': { template: 'Placeorder/ItemstoBordered', controller: 'OrderItemsCntrlr', right: 'placeorder' },

  // Returns and credit
  'app.salesreturns': { template: 'SalesReturns/salesReturns', controller: 'SalesReturnsCntrlr', right: RETURNING },
  'app.returnscart': { template: 'SalesReturns/returnCart', controller: 'SalesReturnsCntrlr', right: [...RETURNING, 'purchases.return'] },
  'app.purchaseReturns': { template: 'SalesReturns/salesReturns', controller: 'PurchaseReturnsCntrlr', right: 'purchases.return' },
  'app.payments': { template: 'Payments/home', controller: 'paymentsHome', right: 'payments' },
  'app.paymentsView': { template: 'Payments/paymentsView', controller: 'PaymentCntrlr', right: 'payments' },
  'app.creditPayments': { template: 'Payments/creditPaymentsCart', controller: 'PaymentCntrlr', right: 'payments' },
  'app.creditReceivableReport': { template: 'Payments/creditReceivableReport',
    controller: 'creditReceivableReportCntrlr', right: 'payments' },
  'app.creditReceivableReportByDate': { template: 'Payments/creditReceivableReport',
    controller: 'creditReceivableReportCntrlr', right: 'payments' },

  // Reports and remote view
  'app.reports': { template: 'Reports/Reports', controller: 'ReportsCntrlr', right: 'reports' },
  'app.graphicalrep': { template: 'Reports/menu', controller: 'ReportsCntrlr', right: 'reports' },
  'app.summaryrep': { template: 'Reports/menu', controller: 'ReportsCntrlr', right: 'reports' },
  'app.detailedrep': { template: 'Reports/menu', controller: 'ReportsCntrlr', right: 'reports' },
  'app.inventoryrep': { template: 'Reports/menu', controller: 'ReportsCntrlr', right: 'reports' },
  'app.repgraph': { template: 'Reports/result', controller: 'ReportsCntrlr', right: 'reports' },
  'app.custrep': { template: 'Reports/result', controller: 'ReportsCntrlr', right: 'reports' },
  'app.itemrep': { template: 'Reports/result', controller: 'ReportsCntrlr', right: 'reports' },
  'app.salerep': { template: 'Reports/result', controller: 'ReportsCntrlr', right: 'reports' },
  'app.suprep': { template: 'Reports/result', controller: 'ReportsCntrlr', right: 'reports' },
  'app.catsumrep': { template: 'Reports/result', controller: 'ReportsCntrlr', right: 'reports' },
  'app.custsumrep': { template: 'Reports/result', controller: 'ReportsCntrlr', right: 'reports' },
  'app.dissumrep': { template: 'Reports/result', controller: 'ReportsCntrlr', right: 'reports' },
  'app.empsumrep': { template: 'Reports/result', controller: 'ReportsCntrlr', right: 'reports' },
  'app.itemsumrep': { template: 'Reports/result', controller: 'ReportsCntrlr', right: 'reports' },
  'app.paymentsumrep': { template: 'Reports/result', controller: 'ReportsCntrlr', right: 'reports' },
  'app.salesumrep': { template: 'Reports/result', controller: 'ReportsCntrlr', right: 'reports' },
  'app.suppliersumrep': { template: 'Reports/result', controller: 'ReportsCntrlr', right: 'reports' },
  'app.taxsumrep': { template: 'Reports/result', controller: 'ReportsCntrlr', right: 'reports' },
  'app.saledetailedrep': { template: 'Reports/result', controller: 'ReportsCntrlr', right: 'reports' },
  'app.recdetailedrep': { template: 'Reports/result', controller: 'ReportsCntrlr', right: 'reports' },
  'app.custdetailedrep': { template: 'Reports/result', controller: 'ReportsCntrlr', right: 'reports' },
  'app.disdetailedrep': { template: 'Reports/result', controller: 'ReportsCntrlr', right: 'reports' },
  'app.empdetailedrep': { template: 'Reports/result', controller: 'ReportsCntrlr', right: 'reports' },
  'app.lowinventory': { template: 'Reports/result', controller: 'ReportsCntrlr', right: 'reports' },
  'app.inventorysum': { template: 'Reports/result', controller: 'ReportsCntrlr', right: 'reports' },
  'app.iHome': { template: 'iotTemplates/iotHome', controller: 'iHomeCntrlr', right: 'reports' },

  // CRM, promotions and feedback
  'app.promo': { template: 'Promo/crm', controller: 'crmDashboardCntrlr', right: 'crm' },
  'app.campaign': { template: 'Promo/index', controller: 'promoCntrlr', right: 'crm' },
  'app.crmTemplates': { template: 'Promo/crmTemplates', controller: 'crmTemplatesCntrlr', right: 'crm' },
  'app.pendingTemplates': { template: 'Promo/crmTemplates', controller: 'crmTemplatesCntrlr', right: 'crm' },
  'app.visit': { template: 'Promo/visits', controller: 'visitsCntrlr', right: 'crm' },
  'app.allSchedule': { template: 'Promo/allSchedule', controller: 'allScheduleCntrlr', right: 'crm' },
  'app.allWisher': { template: 'Promo/allWisher', controller: 'allWisherCntrlr', right: 'crm' },
  'app.allDNDCustomer': { template: 'Promo/allDNDCustomer', controller: 'allDNDCntrlr', right: 'crm' },
  'app.feedback-main': { template: 'Feedback/feedbackMainPage', controller: 'FeedbackCntrlr', right: 'crm' },
  'app.feedback-form': { template: 'Feedback/feedbackgenerate', controller: 'FeedbackCntrlr', right: 'crm' },
  'app.feedback-reports': { template: 'Feedback/feedbackReports', controller: 'FeedbackCntrlr', right: 'crm' },
  'app.customersLoyality': { template: 'Loyalty/loyalty', controller: 'loyaltyCntrlr', right: 'crm' },
  'app.autoReporter': { template: 'AutoReporter/autoReporter', controller: 'autoReporter', right: 'crm' },

  // Production and stock adjustment
  'app.bom': { template: 'Bom/iBomMain', controller: 'bomCntrlr', right: 'items.update' },
  'app.createBom': { template: 'Bom/templates/iCreateBom', controller: 'createBomCntrlr', right: 'items.update' },
  'app.productionPlanning': { template: 'ProductionPlanning/iProductionPlanningMain',
    controller: 'productionPlanningCntrlr', right: 'items.update' },
  'app.createProdPlan': { template: 'ProductionPlanning/templates/iCreateProdPlan',
    controller: 'createProdPlanCntrlr', right: 'items.update' },
  'app.productionPlanningDetails': { template: 'ProductionPlanning/templates/iProductionPlanningDetails',
    controller: 'productionPlanningDetailsCntrlr', right: 'items.update' },
  'app.updateStock': { template: 'UpdateStock/iUpdateStockMain', controller: 'updateStockCntrlr', right: 'items.update' },

  // Home delivery
  'app.homeDeliveryRetail': { template: 'HomeDelivery/homeDeliveryRetail', controller: 'HomeDeliveryRetailCntrlr', right: SELLING },

  // Remote view
  'app.iotHome': { template: 'iotTemplates/iotHome', controller: 'iotHomeCntrlr', right: 'reports' },
  'app.iotCustomers': { template: 'iotTemplates/iotList', controller: 'iotCustomersCntrlr', right: 'customers' },
  'app.iotItems': { template: 'iotTemplates/iotList', controller: 'iotItemsCntrlr', right: 'items' },
  'app.iotItemKits': { template: 'iotTemplates/iotList', controller: 'iotItemKitsCntrlr', right: 'items' },
  'app.iotSuppliers': { template: 'iotTemplates/iotList', controller: 'iotSuppliersCntrlr', right: 'suppliers' },
  'app.iotEmployees': { template: 'iotTemplates/iotList', controller: 'iotEmployeesCntrlr', right: 'employees' },
  'app.iotGiftCards': { template: 'iotTemplates/iotList', controller: 'iotGiftCardsCntrlr', right: 'reports' },
  'app.iotReports': { template: 'Reports/Reports', controller: 'iotReportsCntrlr', right: 'reports' },
  'app.iotSaleSumRep': { template: 'Reports/result', controller: 'iotReportsCntrlr', right: 'reports' },
  'app.iotItemSumRep': { template: 'Reports/result', controller: 'iotReportsCntrlr', right: 'reports' },
  'app.iotCatagorySumRep': { template: 'Reports/result', controller: 'iotReportsCntrlr', right: 'reports' },
  'app.iotCustomerSumRep': { template: 'Reports/result', controller: 'iotReportsCntrlr', right: 'reports' },
  'app.iotDiscountSumRep': { template: 'Reports/result', controller: 'iotReportsCntrlr', right: 'reports' },
  'app.iotEmployeeSumRep': { template: 'Reports/result', controller: 'iotReportsCntrlr', right: 'reports' },
  'app.iotPaymentsSumRep': { template: 'Reports/result', controller: 'iotReportsCntrlr', right: 'reports' },
  'app.iotSuppliersSumRep': { template: 'Reports/result', controller: 'iotReportsCntrlr', right: 'reports' },
  'app.iotTaxSumRep': { template: 'Reports/result', controller: 'iotReportsCntrlr', right: 'reports' },
  'app.iotCatagoryGraphRep': { template: 'Reports/result', controller: 'iotReportsCntrlr', right: 'reports' },
  'app.iotCustomerGraphRep': { template: 'Reports/result', controller: 'iotReportsCntrlr', right: 'reports' },
  'app.iotDiscountGraphRep': { template: 'Reports/result', controller: 'iotReportsCntrlr', right: 'reports' },
  'app.iotEmployeesGraphRep': { template: 'Reports/result', controller: 'iotReportsCntrlr', right: 'reports' },
  'app.iotItemsGraphRep': { template: 'Reports/result', controller: 'iotReportsCntrlr', right: 'reports' },
  'app.iotPaymentsGraphRep': { template: 'Reports/result', controller: 'iotReportsCntrlr', right: 'reports' },
  'app.iotSalesGraphRep': { template: 'Reports/result', controller: 'iotReportsCntrlr', right: 'reports' },
  'app.iotSupplierGraphRep': { template: 'Reports/result', controller: 'iotReportsCntrlr', right: 'reports' },
  'app.iotTaxGraphRep': { template: 'Reports/result', controller: 'iotReportsCntrlr', right: 'reports' },
  'app.iotSalesDetRep': { template: 'Reports/result', controller: 'iotReportsCntrlr', right: 'reports' },
  'app.iotRecDetRep': { template: 'Reports/result', controller: 'iotReportsCntrlr', right: 'reports' },
  'app.iotCustDetRep': { template: 'Reports/result', controller: 'iotReportsCntrlr', right: 'reports' },
  'app.iotDisDetRep': { template: 'Reports/result', controller: 'iotReportsCntrlr', right: 'reports' },
  'app.iotEmpDetRep': { template: 'Reports/result', controller: 'iotReportsCntrlr', right: 'reports' },
  'app.iotLowInvRep': { template: 'Reports/result', controller: 'iotReportsCntrlr', right: 'reports' },
  'app.iotInvSumRep': { template: 'Reports/result', controller: 'iotReportsCntrlr', right: 'reports' },
  'app.iotGraphicalReports': { template: 'Reports/menu', controller: 'iotReportsCntrlr', right: 'reports' },
  'app.iotSummaryReports': { template: 'Reports/menu', controller: 'iotReportsCntrlr', right: 'reports' },
  'app.iotDetailedReports': { template: 'Reports/menu', controller: 'iotReportsCntrlr', right: 'reports' },
  'app.iotInventoryReports': { template: 'Reports/menu', controller: 'iotReportsCntrlr', right: 'reports' }
} satisfies Record<string, ScreenState>

/**
 * The exact names, taken from the keys of the table, so a new row extends the type by itself and a
 * removed one turns its uses into compile errors. This works because the table is checked with
 * `satisfies`. Were it annotated as `Record<string, ScreenState>`, the type would shrink to
 * `string`, and a misspelled 'app.carts' would compile as well as 'app.cart'.
 */
export type StateName = keyof typeof table
/**
 * The same object under a wider type, not a copy. In the inferred type of the table each row has
 * its own shape, and `url` is known only where it is written. Here each row is a full
 * `ScreenState`, so any name can be looked up and read in the same way. A reader of `right` has to
 * handle both forms, a single entry such as 'items' and a list such as the one for selling.
 */
export const screenStates: Record<StateName, ScreenState> = table

/**
 * For a name that is known only as a string: after a true answer the compiler lets it index
 * `screenStates`. The comparison is exact, so 'app.cart' passes, while 'cart', '/app/cart',
 * 'app.Cart' and the empty string do not. A true answer says only that the row exists. It tells
 * neither whether the user may open the screen nor whether its controller is registered.
 */
export function isStateName(name: string): name is StateName {
  // Looks at the table's own keys alone. The operator `in` would also find what every object
  // inherits, so 'toString' or 'constructor' would pass as a screen, and the lookup would then
  // give a function in place of a row, with no `right` to check.
  return Object.hasOwn(table, name)
}
