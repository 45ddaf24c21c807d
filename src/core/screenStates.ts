/**
 * Every screen by its name. The address of a screen is "/app/" and the part of its name
 * behind "app." unless the row says otherwise. A screen whose controller no feature has
 * registered yet leads to the fallback screen.
 */
export interface ScreenState {
  template: string
  controller: string
  url?: string
}

const table = {
  // Server choice, login and small screens
  'app.chooseapptype': { template: 'Login/ChooseAppType', controller: 'DemoLoginCntrlr' },
  'app.permitted_modules': { template: 'Common/permitted_modules', controller: 'DashboardCntrlr' },
  'app.dbManagersAndTimeMachine': {
    template: 'demoAppTemplates/dbManagersAndTimeMachine',
    controller: 'dbManagersAndTimeMachine'
  },
  'app.servers': { template: 'tendrikServer/chooseTendrikServer', controller: 'ServerSelectCntrlr' },
  'app.login': { template: 'Login/login', controller: 'LoginCntrlr' },
  'app.notes': { template: 'Notes/notes', controller: 'NotesCntrlr' },
  'app.employees': { template: 'Employees/Employees', controller: 'employeeCntrl' },
  'app.support': { template: 'support/support', controller: 'supportCntlr' },

  // Store configuration and master data
  'app.storeConfig': { template: 'Settings/StoreConfig', controller: 'StoreconfigCntrlr' },
  'app.appSettingConfig': { template: 'AppSettingConfig/AppSettingConfig', controller: 'AppSettingConfigCntrlr' },

  // Customers and items
  'app.customers': { template: 'Customers/Customers', controller: 'CustomersCntrlr' },
  'app.items': { template: 'Items/Items', controller: 'ItemsCntrlr' },

  // Sales
  'app.sales': { template: 'Sales/Sales', controller: 'SalesCntrlr' },
  'app.abstractSales': { template: 'Sales/Sales', controller: 'SalesCntrlr' },
  'app.takeAway': { template: 'Sales/Sales', controller: 'SalesCntrlr', url: '/TakeAway' },
  'app.cart': { template: 'Sales/cart', controller: 'SalesCntrlr' },
  'app.payment': { template: 'Sales/Payments', controller: 'SalesCntrlr' },
  'app.checkOut': { template: 'Sales/CheckOut', controller: 'SalesCntrlr' },
  'app.managesales': { template: 'Sales/manageSales', controller: 'SalesHistoryCntrlr' },
  'app.salesSetting': { template: 'Sales/salesSetting', controller: 'SalesSettingCntrlr' },

  // Restaurant
  'app.restaurant': { template: 'Restaurant/RestaurantMain', controller: 'RestaurantCntrlr' },
  'app.takeOrder': { template: 'Restaurant/TakeOrder', controller: 'TakeOrderCntrlr' },
  'app.restaurantCart': { template: 'Restaurant/Restaurantcart', controller: 'TakeOrderCntrlr' },
  'app.restkotcart': { template: 'Restaurant/restaurantKOTCart', controller: 'TakeOrderCntrlr' },
  'app.showkotdets': { template: 'Restaurant/showKOTs', controller: 'TakeOrderCntrlr' },
  'app.restaurantpayment': { template: 'Restaurant/PaymentRestaurant', controller: 'TakeOrderCntrlr' },
  'app.restaurantcheckOut': { template: 'Restaurant/checkoutRestaurant', controller: 'TakeOrderCntrlr' },

  // Purchasing and suppliers
  'app.receivings': { template: 'Receivings/Receivings', controller: 'ReceivingsCntrlr' },
  'app.cartReceive': { template: 'Receivings/CartReceive', controller: 'ReceivingsCntrlr' },
  'app.recpayment': { template: 'Receivings/PaymentsReceivings', controller: 'ReceivingsCntrlr' },
  'app.suppliers': { template: 'Suppliers/Suppliers', controller: 'SuppliersCntrlr' },
  'app.orderItems': { template: 'Placeorder/orderItems', controller: 'OrderItemsCntrlr' },
  'app.ItemstoBordered': { template: 'Placeorder/ItemstoBordered', controller: 'OrderItemsCntrlr' },

  // Returns and credit
  'app.salesreturns': { template: 'SalesReturns/salesReturns', controller: 'SalesReturnsCntrlr' },
  'app.returnscart': { template: 'SalesReturns/returnCart', controller: 'SalesReturnsCntrlr' },
  'app.purchaseReturns': { template: 'SalesReturns/salesReturns', controller: 'PurchaseReturnsCntrlr' },
  'app.payments': { template: 'Payments/home', controller: 'paymentsHome' },
  'app.paymentsView': { template: 'Payments/paymentsView', controller: 'PaymentCntrlr' },
  'app.creditPayments': { template: 'Payments/creditPaymentsCart', controller: 'PaymentCntrlr' },
  'app.creditReceivableReport': {
    template: 'Payments/creditReceivableReport',
    controller: 'creditReceivableReportCntrlr'
  },
  'app.creditReceivableReportByDate': {
    template: 'Payments/creditReceivableReport',
    controller: 'creditReceivableReportCntrlr'
  },

  // Reports and remote view
  'app.reports': { template: 'Reports/Reports', controller: 'ReportsCntrlr' },
  'app.graphicalrep': { template: 'Reports/graphicalReports', controller: 'ReportsCntrlr' },
  'app.summaryrep': { template: 'Reports/summaryReports', controller: 'ReportsCntrlr' },
  'app.detailedrep': { template: 'Reports/detailedReports', controller: 'ReportsCntrlr' },
  'app.inventoryrep': { template: 'Reports/inventoryReports', controller: 'ReportsCntrlr' },
  'app.repgraph': { template: 'Reports/repgraph', controller: 'ReportsCntrlr' },
  'app.custrep': { template: 'Reports/customerReports', controller: 'ReportsCntrlr' },
  'app.itemrep': { template: 'Reports/itemreport', controller: 'ReportsCntrlr' },
  'app.salerep': { template: 'Reports/saleReport', controller: 'ReportsCntrlr' },
  'app.suprep': { template: 'Reports/supReport', controller: 'ReportsCntrlr' },
  'app.catsumrep': { template: 'Reports/categorySummary', controller: 'ReportsCntrlr' },
  'app.custsumrep': { template: 'Reports/CustomerSummary', controller: 'ReportsCntrlr' },
  'app.dissumrep': { template: 'Reports/discountSummary', controller: 'ReportsCntrlr' },
  'app.empsumrep': { template: 'Reports/employeeSummary', controller: 'ReportsCntrlr' },
  'app.itemsumrep': { template: 'Reports/itemsSummary', controller: 'ReportsCntrlr' },
  'app.paymentsumrep': { template: 'Reports/paymentSummary', controller: 'ReportsCntrlr' },
  'app.salesumrep': { template: 'Reports/saleSummary', controller: 'ReportsCntrlr' },
  'app.suppliersumrep': { template: 'Reports/suppliersSummary', controller: 'ReportsCntrlr' },
  'app.taxsumrep': { template: 'Reports/taxesSummary', controller: 'ReportsCntrlr' },
  'app.saledetailedrep': { template: 'Reports/saleDetailsReports', controller: 'ReportsCntrlr' },
  'app.recdetailedrep': { template: 'Reports/ReceivingsDetailsReports', controller: 'ReportsCntrlr' },
  'app.custdetailedrep': { template: 'Reports/CustomerDetailReports', controller: 'ReportsCntrlr' },
  'app.disdetailedrep': { template: 'Reports/DiscountDetailReports', controller: 'ReportsCntrlr' },
  'app.empdetailedrep': { template: 'Reports/EmployeeDetailReports', controller: 'ReportsCntrlr' },
  'app.lowinventory': { template: 'Reports/lowInventoryReports', controller: 'ReportsCntrlr' },
  'app.inventorysum': { template: 'Reports/InventorySummaryReports', controller: 'ReportsCntrlr' },
  'app.iHome': { template: 'iotTemplates/iotHome', controller: 'iHomeCntrlr' },

  // CRM, promotions and feedback
  'app.promo': { template: 'Promo/crm', controller: 'promoCntrlr' },
  'app.campaign': { template: 'Promo/index', controller: 'promoCntrlr' },
  'app.crmTemplates': { template: 'Promo/crmTemplates', controller: 'crmTemplatesCntrlr' },
  'app.pendingTemplates': { template: 'Promo/crmTemplates', controller: 'crmTemplatesCntrlr' },
  'app.visit': { template: 'Promo/visits', controller: 'visitsCntrlr' },
  'app.allSchedule': { template: 'Promo/allSchedule', controller: 'allScheduleCntrlr' },
  'app.allWisher': { template: 'Promo/allWisher', controller: 'allWisherCntrlr' },
  'app.allDNDCustomer': { template: 'Promo/allDNDCustomer', controller: 'allDNDCntrlr' },
  'app.feedback-main': { template: 'Feedback/feedbackMainPage', controller: 'FeedbackCntrlr' },
  'app.feedback-form': { template: 'Feedback/feedbackgenerate', controller: 'FeedbackCntrlr' },
  'app.feedback-reports': { template: 'Feedback/feedbackReports', controller: 'FeedbackCntrlr' },

  // Production and stock adjustment
  'app.bom': { template: 'Bom/iBomMain', controller: 'bomCntrlr' },
  'app.createBom': { template: 'Bom/templates/iCreateBom', controller: 'createBomCntrlr' },
  'app.productionPlanning': {
    template: 'ProductionPlanning/iProductionPlanningMain',
    controller: 'productionPlanningCntrlr'
  },
  'app.createProdPlan': {
    template: 'ProductionPlanning/templates/iCreateProdPlan',
    controller: 'createProdPlanCntrlr'
  },
  'app.productionPlanningDetails': {
    template: 'ProductionPlanning/templates/iProductionPlanningDetails',
    controller: 'productionPlanningDetailsCntrlr'
  },
  'app.updateStock': { template: 'UpdateStock/iUpdateStockMain', controller: 'updateStockCntrlr' },

  // Home delivery
  'app.homeDeliveryRetail': { template: 'HomeDelivery/homeDeliveryRetail', controller: 'HomeDeliveryRetailCntrlr' },

  // Remote view: templates only, no controller yet
  'app.iotHome': { template: 'iotTemplates/iotHome', controller: 'iotHomeCntrlr' },
  'app.iotCustomers': { template: 'iotTemplates/iotCustomers', controller: 'iotCustomersCntrlr' },
  'app.iotItems': { template: 'iotTemplates/iotItems', controller: 'iotItemsCntrlr' },
  'app.iotSuppliers': { template: 'iotTemplates/iotSuppliers', controller: 'iotSuppliersCntrlr' },
  'app.iotEmployees': { template: 'iotTemplates/iotEmployees', controller: 'iotEmployeesCntrlr' },
  'app.iotGiftCards': { template: 'iotTemplates/iotGiftCards', controller: 'iotGiftCardsCntrlr' },
  'app.iotReports': { template: 'iotTemplates/iotReports', controller: 'iotReportsCntrlr' },
  'app.iotSaleSumRep': { template: 'iotTemplates/iotSaleSummary', controller: 'iotReportsCntrlr' },
  'app.iotItemSumRep': { template: 'iotTemplates/iotItemSummary', controller: 'iotReportsCntrlr' },
  'app.iotCatagorySumRep': { template: 'iotTemplates/iotCatagorySummary', controller: 'iotReportsCntrlr' },
  'app.iotCustomerSumRep': { template: 'iotTemplates/iotCustomerSummary', controller: 'iotReportsCntrlr' },
  'app.iotDiscountSumRep': { template: 'iotTemplates/iotDiscountSummary', controller: 'iotReportsCntrlr' },
  'app.iotEmployeeSumRep': { template: 'iotTemplates/iotEmployeeSummary', controller: 'iotReportsCntrlr' },
  'app.iotPaymentsSumRep': { template: 'iotTemplates/iotPaymentSummary', controller: 'iotReportsCntrlr' },
  'app.iotSuppliersSumRep': { template: 'iotTemplates/iotSupplierSummary', controller: 'iotReportsCntrlr' },
  'app.iotTaxSumRep': { template: 'iotTemplates/iotTaxSummary', controller: 'iotReportsCntrlr' },
  'app.iotCatagoryGraphRep': { template: 'iotTemplates/iotCatagoryGraph', controller: 'iotReportsCntrlr' },
  'app.iotCustomerGraphRep': { template: 'iotTemplates/iotCustomerGraph', controller: 'iotReportsCntrlr' },
  'app.iotDiscountGraphRep': { template: 'iotTemplates/iotCustomerGraph', controller: 'iotReportsCntrlr' },
  'app.iotEmployeesGraphRep': { template: 'iotTemplates/iotCatagoryGraph', controller: 'iotReportsCntrlr' },
  'app.iotItemsGraphRep': { template: 'iotTemplates/iotItemsGraph', controller: 'iotReportsCntrlr' },
  'app.iotPaymentsGraphRep': { template: 'iotTemplates/iotCatagoryGraph', controller: 'iotReportsCntrlr' },
  'app.iotSalesGraphRep': { template: 'iotTemplates/iotSalesGraph', controller: 'iotReportsCntrlr' },
  'app.iotSupplierGraphRep': { template: 'iotTemplates/iotSupplierGraph', controller: 'iotReportsCntrlr' },
  'app.iotTaxGraphRep': { template: 'iotTemplates/iotSupplierGraph', controller: 'iotReportsCntrlr' },
  'app.iotSalesDetRep': { template: 'iotTemplates/iotSalesDet', controller: 'iotReportsCntrlr' },
  'app.iotRecDetRep': { template: 'iotTemplates/iotRecDet', controller: 'iotReportsCntrlr' },
  'app.iotCustDetRep': { template: 'iotTemplates/iotCustDet', controller: 'iotReportsCntrlr' },
  'app.iotDisDetRep': { template: 'iotTemplates/iotDisDet', controller: 'iotReportsCntrlr' },
  'app.iotEmpDetRep': { template: 'iotTemplates/iotEmpDet', controller: 'iotReportsCntrlr' },
  'app.iotLowInvRep': { template: 'iotTemplates/iotLowInv', controller: 'iotReportsCntrlr' },
  'app.iotInvSumRep': { template: 'iotTemplates/iotInvSum', controller: 'iotReportsCntrlr' },
  'app.iotGraphicalReports': { template: 'iotTemplates/iotGraphicalReports', controller: 'iotReportsCntrlr' },
  'app.iotSummaryReports': { template: 'iotTemplates/iotSummaryReports', controller: 'iotReportsCntrlr' },
  'app.iotDetailedReports': { template: 'iotTemplates/iotDetailedReports', controller: 'iotReportsCntrlr' },
  'app.iotInventoryReports': { template: 'iotTemplates/iotInventoryReports', controller: 'iotReportsCntrlr' }
} satisfies Record<string, ScreenState>

export type StateName = keyof typeof table
export const screenStates: Record<StateName, ScreenState> = table

export function isStateName(name: string): name is StateName {
  return Object.hasOwn(table, name)
}

/** Screens that open without a login. */
export const OPEN_STATES: readonly StateName[] = ['app.servers', 'app.login', 'app.chooseapptype', 'app.support']
