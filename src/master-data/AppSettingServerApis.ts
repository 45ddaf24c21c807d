/**
 * The store server's calls about master data. They resolve with the whole reply: screens take
 * the status text "OK" as success. The changed document comes back by replication.
 */
import type { Services } from '../core/services'
import { call, restClient, type HttpReply, type RestClient } from '../common/restClient'
import type {
  CategoryDocument,
  ChargeDocument,
  DiscountDocument,
  MasterDocument,
  PriceProfileDocument,
  ProfileDocument,
  SlabDocument,
  SubCategoryDocument,
  TaxDocument,
  UnitDocument,
  VariantDocument
} from './masterDocuments'

/** A document before the store server has numbered it. */
export type NewDocument<Doc extends MasterDocument> = Omit<Doc, 'id' | '_id' | '_rev' | 'deleted'>

/** A new attribute lists its values; the store server numbers them. */
export interface NewVariant {
  name: string
  /**
   * A list here, while a stored attribute keeps its values in a record under their numbers, as in
   * `values[String(valueId)]`.
   */
  values: { name: string }[]
}

/** `data.id` is the number of the document. */
export type MasterDataReply = Pick<HttpReply<{ id: number }>, 'statusText' | 'data'>

/**
 * Makes a call resolve with the reply and not only its data. `as const` keeps 'reply' a literal
 * type; without it the type would widen to string.
 */
const whole = { resolves: 'reply' } as const
/**
 * Builds the call from the name of the family: `create('Tax')` posts to "globalConfigs/createTax".
 * Its argument type leaves out the number and revision, which a new document doesn't have yet.
 */
const create = <Doc extends MasterDocument>(family: string) =>
  call<NewDocument<Doc>, MasterDataReply>('POST', `globalConfigs/create${family}`, whole)
/**
 * Takes the full document type, number included, unlike `create`.
 */
const update = <Doc extends MasterDocument>(family: string) =>
  call<Doc, MasterDataReply>('PUT', `globalConfigs/update${family}`, whole)
/**
 * Sends the document itself with the DELETE request; the path doesn't carry its number.
 */
const remove = <Doc extends MasterDocument>(family: string) =>
  call<Doc, MasterDataReply>('DELETE', `globalConfigs/delete${family}`, whole)

/**
 * The keys are the method names that screens use, and the paths are what the server knows; the two
 * may differ. `createVaraint` goes to "createVariant" and `createCharges` to "createCharge", so
 * renaming a key breaks callers but not the request. Entries written out with `call` depart from
 * the helpers: sub-categories are updated and deleted by POST, a new attribute has a shape of its
 * own, and an attribute is deleted by its number alone.
 */
const calls = {
  createCategory: create<CategoryDocument>('Category'),
  updateCategory: update<CategoryDocument>('Category'),
  deleteCategory: remove<CategoryDocument>('Category'),
  createSubCategory: create<SubCategoryDocument>('SubCategory'),
  updateSubCategory: call<SubCategoryDocument, MasterDataReply>('POST', 'globalConfigs/updateSubCategory', whole),
  deleteSubCategory: call<SubCategoryDocument, MasterDataReply>('POST', 'globalConfigs/deleteSubCategory', whole),
  createTax: create<TaxDocument>('Tax'),
  updateTax: update<TaxDocument>('Tax'),
  deleteTax: remove<TaxDocument>('Tax'),
  createUnit: create<UnitDocument>('Unit'),
  updateUnit: update<UnitDocument>('Unit'),
  deleteUnit: remove<UnitDocument>('Unit'),
  createDiscount: create<DiscountDocument>('Discount'),
  updateDiscount: update<DiscountDocument>('Discount'),
  deleteDiscount: remove<DiscountDocument>('Discount'),
  createVaraint: call<NewVariant, MasterDataReply>('POST', 'globalConfigs/createVariant', whole),
  updateVariant: update<VariantDocument>('Variant'),
  deleteVariant: call<Pick<VariantDocument, 'id'>, MasterDataReply>('DELETE', 'globalConfigs/deleteVariant', whole),
  createCharges: create<ChargeDocument>('Charge'),
  updateCharges: update<ChargeDocument>('Charge'),
  deleteCharges: remove<ChargeDocument>('Charge'),
  createSlabs: create<SlabDocument>('Slab'),
  updateSlabs: update<SlabDocument>('Slab'),
  deleteSlabs: remove<SlabDocument>('Slab'),
  createProfiles: create<ProfileDocument>('Profile'),
  updateProfiles: update<ProfileDocument>('Profile'),
  deleteProfiles: remove<ProfileDocument>('Profile'),
  createPriceProfile: create<PriceProfileDocument>('PriceProfile'),
  updatePriceProfile: update<PriceProfileDocument>('PriceProfile'),
  deletePriceProfile: remove<PriceProfileDocument>('PriceProfile')
}

/**
 * Derived from the table, so a new entry there becomes a method here, and also on
 * `AppSettingDataSvc`, which extends this type and spreads the methods into itself.
 */
export type AppSettingServerApis = RestClient<typeof calls>

export function AppSettingServerApis(services: Services): AppSettingServerApis {
  return restClient(services, calls)
}
