import type { AppType } from '../appTypes'
import { profileNames, profilePermissions } from '../people/permissions'

/** The blank records that the client's forms start from. */
export function tendrikElements(appType: AppType) {
  return {
    CustomerElements: { CustStructur: blankPerson() },
    SupplierElements: { supStruct: blankPerson() },
    EmployeeElements: { EmpStruct: blankEmployee(appType) },
    tendrikProfiles: Object.fromEntries(profileNames(appType).map(name => [name, profilePermissions(appType, name)])),
    ItemsElements: itemElements()
  }
}

function blankPerson() {
  return {
    person_id: '',
    company_name: '',
    agency_name: '',
    first_name: '',
    last_name: '',
    gender: '0',
    phone_number: '',
    email: '',
    address_1: '',
    city_name: '',
    state_name: '',
    gstin_number: '',
    pan_number: '',
    allow_credit: '',
    credit_balance: 0,
    credit_limit: 0,
    payment_terms: '',
    loyalty: 0,
    loyaltyPnts: 0,
    comments: '',
    tags: []
  }
}

function blankEmployee(appType: AppType) {
  return {
    name: '',
    password: '',
    password_again: '',
    first_name: '',
    last_name: '',
    gender: '0',
    email: '',
    phone_number: '',
    address_1: '',
    city: '',
    state: '',
    zip: '',
    country: '',
    comments: '',
    person_id: '',
    profile: '',
    roles: [JSON.stringify(profilePermissions(appType))]
  }
}

function itemElements() {
  return {
    ItemStructur: blankItem(),
    itemViewStruct: blankItem(),
    taxStruct: [],
    purchaseTaxStruct: [],
    salesTaxStruct: [],
    batchStruct: { batchId: '', quantity: 0, expiry: '', barcode: '', unitsInfo: {}, uniqueDetails: [] }
  }
}

function blankItem() {
  return {
    name: '',
    categoryId: '',
    subCategories: [],
    supplier_id: '',
    brandId: '',
    item_number: '',
    uniqueItemCode: '',
    description: '',
    hsn: '',
    ItemType: '',
    baseUnitId: '',
    defaultSellingUnitId: '',
    defaultPurchaseUnitId: '',
    multipleUnits: false,
    unitsInfo: {},
    purchaseTaxes: [],
    salesTaxes: [],
    purchaseSlab: '',
    salesSlab: '',
    bSPTaxInclusive: false,
    bPPTaxInclusive: false,
    bOTG: false,
    is_serialized: false,
    imei: false,
    imeiCount: 0,
    hasExpiryDate: false,
    hasBatchNumber: false,
    hasVariants: false,
    attributes: [],
    reorderLevel: 0,
    reorderQuantity: 0,
    itemNprice: 0,
    images: [],
    initialStock: { batchId: '', quantity: 0, expiry: '', discountId: '', uniqueDetails: [] }
  }
}
